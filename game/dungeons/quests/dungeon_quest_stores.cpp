/*
 * Lets the quest rules work on the records of a save. QuestStepAdapter translates the state of one
 * record and passes a change on to QuestsManager, while the two stores hand out such adapters. The
 * door's steps are bound once, but those of the daily quest wait until its record exists.
 */
#include "game/dungeons/quests/dungeon_quest_stores.hpp"

#include "game/quests/quests_manager.hpp"
#include "game/services/facade.hpp"

QuestStepState QuestStepAdapter::State() const {
  return _quest ? QuestStepState(_quest->State.Value()) : QuestStepState::None;
}

bool QuestStepAdapter::Set(QuestStepState state) {
  return _quest && Facade::QuestsManager->UpdateQuest(*_quest, ::Quest::States(state));
}

DungeonDoorQuestStore::DungeonDoorQuestStore(DungeonDoorQuest& quest)
    : _quest(quest),
      _whole(&quest),
      _ask(&quest.AskAboutTheDoor),
      _trust(&quest.EarnTheTrust),
      _key(&quest.ReceiveTheKey),
      _open(&quest.OpenTheDoor) {}

DungeonDailyQuestStore::DungeonDailyQuestStore(DungeonDailyQuests& quests, std::string dungeon)
    : _quests(quests), _dungeon(std::move(dungeon)) {
  ShowSteps();
}

// Without a record the adapters keep their null quests, so their state is None and Set returns
// false.
void DungeonDailyQuestStore::ShowSteps() {
  DungeonDailyQuest* record = Record();
  if (!record) return;
  _whole = QuestStepAdapter(record);
  _clear = QuestStepAdapter(&record->ClearStage);
  _claim = QuestStepAdapter(&record->ClaimReward);
}

DungeonDate DungeonDailyQuestStore::Date() const {
  return Exists() ? DungeonDate::FromKey(Record()->Date) : DungeonDate();
}

DailyTarget DungeonDailyQuestStore::Target() const {
  const DungeonDailyQuest* record = Record();
  if (!record || record->TargetEndless) return DailyTarget::Endless();
  const StageKey stage{record->TargetFloor, record->TargetStage};
  // A saved floor and stage that don't form a valid key fall back to floor 1, stage 1.
  return DailyTarget::At(stage.IsValid() ? stage : StageKey{1, 1});
}

void DungeonDailyQuestStore::Create(DungeonDate date, const DailyTarget& target) {
  DungeonDailyQuest& record = _quests[_dungeon];
  record.RestoreToDefaultValues();
  record.Date = date.Key();
  record.TargetEndless = target.IsEndless();
  record.TargetFloor = target.Stage().Floor;
  record.TargetStage = target.Stage().Stage;
  // The record may have been added just now, in which case the constructor found nothing to bind
  // the steps to.
  ShowSteps();
}
