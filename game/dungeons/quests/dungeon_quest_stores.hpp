// Lets the quest rules read and change the dungeons' quests in the save. Every change of a state goes through
// QuestsManager, except that a new daily quest resets them directly.
#pragma once
#include <string>

#include "game/dungeons/logic/week/daily_quest_flow.hpp"
#include "game/dungeons/logic/week/door_quest_flow.hpp"
#include "game/save/schema/quests/dungeon_quests.hpp"

// Shows one quest record as a step. The two state enums are cast into each other by number, so a
// change to the values of one must be made in the other as well.
class QuestStepAdapter : public IQuestStep {
 public:
  explicit QuestStepAdapter(Ref<Quest> quest = {}) : _quest(quest) {}  // null: a step that can't begin

  QuestStepState State() const override;
  bool Set(QuestStepState state) override;

 private:
  Ref<Quest> _quest;
};

// Keeps a reference to the door quest, and its steps point into it, so the quest must outlive the
// store. Whether the key was given is the Rewarded flag of its step, apart from that step's state.
class DungeonDoorQuestStore : public IDoorQuestStore {
 public:
  explicit DungeonDoorQuestStore(DungeonDoorQuest& quest);

  IQuestStep& Quest() override { return _whole; }
  IQuestStep& AskAboutTheDoor() override { return _ask; }
  IQuestStep& EarnTheTrust() override { return _trust; }
  IQuestStep& ReceiveTheKey() override { return _key; }
  IQuestStep& OpenTheDoor() override { return _open; }
  bool KeyGiven() const override { return _quest.ReceiveTheKey.Rewarded; }
  void SetKeyGiven(bool given) override { _quest.ReceiveTheKey.Rewarded = given; }

 private:
  DungeonDoorQuest& _quest;
  QuestStepAdapter _whole, _ask, _trust, _key, _open;
};

// Finds the values by looking the record up anew, whereas the steps keep pointing at the record
// that ShowSteps last saw. Without a record the flags read false, the date is a default one and
// the target is endless.
class DungeonDailyQuestStore : public IDailyQuestStore {
 public:
  DungeonDailyQuestStore(DungeonDailyQuests& quests, std::string dungeon);

  bool Exists() const override { return Record() && Record()->Exists(); }
  DungeonDate Date() const override;
  DailyTarget Target() const override;
  IQuestStep& Quest() override { return _whole; }
  IQuestStep& ClearStage() override { return _clear; }
  IQuestStep& ClaimReward() override { return _claim; }
  bool ClearPending() const override { return Record() && Record()->ClearPending; }
  void SetClearPending(bool pending) override { _quests[_dungeon].ClearPending = pending; }
  bool Rewarded() const override { return Record() && Record()->ClaimReward.Rewarded; }
  void SetRewarded(bool rewarded) override { _quests[_dungeon].ClaimReward.Rewarded = rewarded; }
  void Create(DungeonDate date, const DailyTarget& target) override;

 private:
  // Null while the save has no record for this dungeon, so check it before use.
  DungeonDailyQuest* Record() const { return _quests.TryGetItem(_dungeon); }
  // Has to run again after a record is added, or the steps stay without a quest.
  void ShowSteps();

  DungeonDailyQuests& _quests;
  std::string _dungeon;  // its GUID
  QuestStepAdapter _whole, _clear, _claim;
};
