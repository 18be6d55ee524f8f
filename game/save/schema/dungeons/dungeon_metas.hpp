// What the hero has reached in the dungeons this week. Days are numbers like 20240305; 0 means no day.
#pragma once
#include "game/save/schema/dungeons/chest_contents.hpp"
#include "game/save/schema/world/object_states.hpp"

struct DungeonMetaStage : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<int> Stars{this, "Stars"};  // a StarMask, like BestStars
  ObservableProperty<bool> HasRecord{this, "HasRecord"};
  ObservableProperty<float> BestSeconds{this, "BestSeconds"};
  ObservableProperty<int> BestStars{this, "BestStars"};
};
using DungeonMetaStages = AutoExpandItemsContainer<DungeonMetaStage>;  // keyed by StageKey, like "F2S3"

struct DungeonDailyChests : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<int> Day{this, "Day"};
  ObjectStates<> Opened{this, "Opened"};  // chests opened in the week that begins on Day
  ChestsContents Contents{this, "Contents"};
};

// What the player is to be told about the week that has ended.
struct DungeonNewWeekNotice : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<bool> Pending{this, "Pending"};
  ObservableProperty<int> CycleId{this, "CycleId"}, Stars{this, "Stars"}, LastVisit{this, "LastVisit"};
  ObservableProperty<bool> Seen{this, "Seen"};
};

struct DungeonMeta : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<bool> HasCycle{this, "HasCycle"};
  ObservableProperty<int> CycleId{this, "CycleId"};  // the week that Stages and ClaimedTiers belong to
  DungeonMetaStages Stages{this, "Stages"};
  ObjectStates<> ClaimedTiers{this, "ClaimedTiers"};  // keyed by floor and tier, like "F2T0"
  DungeonDailyChests Chests{this, "Chests"};
  ObservableProperty<bool> WindowSeen{this, "WindowSeen"};
  ObservableProperty<int> LastVisit{this, "LastVisit"};
  DungeonNewWeekNotice NewWeek{this, "NewWeek"};
};
using DungeonMetas = AutoExpandItemsContainer<DungeonMeta>;  // keyed by the Guid of the dungeon
