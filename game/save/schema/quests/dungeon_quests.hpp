// The quests of the dungeons: one for the key of each locked door, and one a day in each dungeon.
#pragma once
#include "game/core/items_container.hpp"
#include "game/save/schema/quests/quest.hpp"

struct DungeonDoorQuest : Quest {
  using Quest::Quest;
  SubQuest AskAboutTheDoor{this, "AskAboutTheDoor"};
  SubQuest EarnTheTrust{this, "EarnTheTrust"};
  SubQuestWithReward ReceiveTheKey{this, "ReceiveTheKey"};
  SubQuest OpenTheDoor{this, "OpenTheDoor"};
};

struct DungeonDailyQuest : Quest {
  using Quest::Quest;
  ObservableProperty<int> Date{this, "Date"};  // like 20240305; 0 if there is no quest
  ObservableProperty<int> TargetFloor{this, "TargetFloor"}, TargetStage{this, "TargetStage"};  // 0 if TargetEndless
  ObservableProperty<bool> TargetEndless{this, "TargetEndless"};
  SubQuest ClearStage{this, "ClearStage"};
  SubQuestWithReward ClaimReward{this, "ClaimReward"};
  ObservableProperty<bool> ClearPending{this, "ClearPending"};  // cleared in a run that isn't over yet

  bool Exists() const { return Date != 0; }
};
using DungeonDailyQuests = AutoExpandItemsContainer<DungeonDailyQuest>;  // keyed by the Guid of the dungeon
