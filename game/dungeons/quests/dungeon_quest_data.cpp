/*
 * Builds the quest log's entries for the dungeons from the quest lines. One Collect makes a door
 * quest for each line, the other a daily quest for each dungeon with an existing record in the
 * current character's save. Both kinds turn their steps into sub-quests through Step. The texts
 * are looked up by keys that contain the line's name, so a new line needs its own set of them.
 */
#include "game/dungeons/quests/dungeon_quest_data.hpp"

#include "game/dungeons/quests/dungeon_quests.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

namespace {
const QuestSource doorQuests{QuestSource::DungeonDoors, &DungeonDoorQuestData::Collect};
const QuestSource dailyQuests{QuestSource::DungeonDaily, &DungeonDailyQuestData::Collect};

// Fills the name into the key: "QuestDungeonDoor{}" with "Echoes" becomes
// "QuestDungeonDoorEchoes".
template <class... Parts> LocString TextOf(fmt::format_string<Parts...> key, Parts&&... parts) {
  return {"Master", Name(fmt::format(key, std::forward<Parts>(parts)...))};
}

Ptr<SubQuestData> Step(SubQuest& step, LocString title, LocString description, std::string_view pin) {
  const auto data = Make<SubQuestData>(step, std::move(title), std::move(description));
  data->IndicatorName = pin;
  return data;
}
}  // namespace

std::vector<Ptr<QuestData>> DungeonDoorQuestData::Collect() {
  std::vector<Ptr<QuestData>> quests;
  for (const DungeonQuestLine& line : DungeonQuestLine::All()) quests.push_back(Make<DungeonDoorQuestData>(line));
  return quests;
}

// The line holds a pointer to a member of Quests, so its fixed table needs no loaded quests. It is
// resolved anew on each call.
DungeonDoorQuest& DungeonDoorQuestData::Door() const { return Facade::QuestsManager->Quests().*_line.Door; }
LocString DungeonDoorQuestData::Title() const { return TextOf("QuestDungeonDoor{}", _line.Name); }

std::vector<Ptr<SubQuestData>> DungeonDoorQuestData::InternalSubQuests() {
  // The word picks the texts of a step: "Ask" on the Village line gives
  // "DungeonDoorVillage-Ask-title" and "DungeonDoorVillage-Ask-desc".
  auto step = [&](SubQuest& quest, std::string_view word, std::string_view pin) {
    return Step(quest, TextOf("DungeonDoor{}-{}-title", _line.Name, word),
                TextOf("DungeonDoor{}-{}-desc", _line.Name, word), pin);
  };
  DungeonDoorQuest& door = Door();
  return {step(door.AskAboutTheDoor, "Ask", _line.NpcIndicator), step(door.EarnTheTrust, "Trust", _line.TrustIndicator),
          step(door.ReceiveTheKey, "Key", _line.NpcIndicator), step(door.OpenTheDoor, "Open", _line.DoorIndicator)};
}

std::vector<Ptr<QuestData>> DungeonDailyQuestData::Collect() {
  std::vector<Ptr<QuestData>> quests;
  const auto& records = Facade::Storage->CurrentCharacterStorage().Progress.DungeonDailyQuests;
  for (const auto& dungeon : Facade::Dungeons) {
    const DungeonQuestLine* line = DungeonQuestLine::Of(dungeon);
    // The line is null for a null dungeon or one without a quest line, so the guid is read only
    // when there is a dungeon.
    DungeonDailyQuest* record = line ? records.TryGetItem(dungeon->Guid.ToString()) : nullptr;
    // Finding a record isn't enough; it must also say that it exists.
    if (record && record->Exists()) quests.push_back(Make<DungeonDailyQuestData>(*line, dungeon, *record));
  }
  return quests;
}

LocString DungeonDailyQuestData::Title() const { return TextOf("QuestDungeonDaily{}", _line.Name); }

LocString DungeonDailyQuestData::ClearTitle() const {
  // An endless target has no floor and stage to name, so it gets a title without numbers.
  if (_quest->TargetEndless) return {"Master", "DungeonDaily-ClearEndless-title"};
  return {"Master", "DungeonDaily-Clear-title", _quest->TargetFloor.Value(), _quest->TargetStage.Value()};
}

std::vector<Ptr<SubQuestData>> DungeonDailyQuestData::InternalSubQuests() {
  return {Step(_quest->ClearStage, ClearTitle(), TextOf("DungeonDaily{}-Clear-desc", _line.Name), _line.DoorIndicator),
          Step(_quest->ClaimReward, TextOf("DungeonDaily{}-Claim-title", _line.Name),
               TextOf("DungeonDaily{}-Claim-desc", _line.Name), _line.NpcIndicator)};
}

Task<std::vector<Reward>> DungeonDailyQuestData::LoadRewardsAsync() {
  return DungeonQuests::LoadDailyRewardsAsync(Dungeon);
}
