// What the hero did in the dungeons, except for the stars and chests of the week. Dungeons and map blocks are keyed by
// Guid, floors and stages by number.
#pragma once
#include "game/core/load_only_node.hpp"
#include "game/save/schema/world/object_states.hpp"

struct DungeonStage : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<bool> IsCompleted{this, "IsCompleted"};
  ObservableProperty<int> StarsCount{this, "StarsCount"};  // unused; kept for older saves
};
using DungeonLevel = AutoExpandItemsContainer<DungeonStage>;

struct DungeonMapBlockCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<bool> IsRevealed{this, "IsRevealed"};
  ::ObjectStates<> ObjectStates{this, "ObjectStates"};
  ::ObjectStates<> RuntimeObjectStates{this, "RuntimeObjectStates", SkipStorageAll};
  ObservableProperty<std::string> SeenLayout{this, "SeenLayout"};  // the stage's layout when Seen was filled
  ::ObjectStates<> Seen{this, "Seen"};                             // the block's map markers that the hero has seen
};
using DungeonMapCache = AutoExpandItemsContainer<DungeonMapBlockCache>;

// What the hero did in a dungeon in one week. CachedAt is the first day of that week.
struct DungeonCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<DateTime> CachedAt{this, "CachedAt"};
  DungeonMapCache Map{this, "Map"};

  void UpdateDate(DateTime now);  // `now`: the first day of this week; clears everything of another week
};

struct Dungeon : AutoExpandItemsContainer<DungeonLevel> {
  using AutoExpandItemsContainer::AutoExpandItemsContainer;
  ObservableProperty<bool> DoorUnlocked{this, "DoorUnlocked"};
  DungeonCache DailyCache{this, "DailyCache"};
  LoadOnlyNode LegacyMeta{this, "Meta"}, LegacyDailyChests{this, "DailyChests"};  // moved to DungeonMeta on loading
};

struct Dungeons : AutoExpandItemsContainer<Dungeon> {
  using AutoExpandItemsContainer::AutoExpandItemsContainer;
  ObservableProperty<float> UiZoomMap{this, "UiZoomMap", 1};  // of the dungeon map, from 0 to 1
};

struct DungeonEndlessCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<int> DeepestStage{this, "DeepestStage"};
};
using DungeonEndlessRecords = AutoExpandItemsContainer<DungeonEndlessCache>;
