// What the hero did in the dungeons, apart from the stars of the week. Dungeons and blocks are known by their Guids,
// floors and stages by their numbers.
#pragma once
#include "game/core/load_only_node.hpp"
#include "game/save/schema/world/object_states.hpp"

struct DungeonStage : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<bool> IsCompleted{this, "IsCompleted"};
  ObservableProperty<int> StarsCount{this, "StarsCount"};  // kept for older saves
};
using DungeonLevel = AutoExpandItemsContainer<DungeonStage>;

struct DungeonMapBlockCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<bool> IsRevealed{this, "IsRevealed"};
  ::ObjectStates<> ObjectStates{this, "ObjectStates"};
  ::ObjectStates<> RuntimeObjectStates{this, "RuntimeObjectStates", SkipStorageAll};
  ObservableProperty<std::string> SeenLayout{this, "SeenLayout"};  // of the block, for which the next line counts
  ::ObjectStates<> Seen{this, "Seen"};                             // what the hero has seen on its map
};
using DungeonMapCache = AutoExpandItemsContainer<DungeonMapBlockCache>;

// A dungeon is another one each day.
struct DungeonCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<DateTime> CachedAt{this, "CachedAt"};
  DungeonMapCache Map{this, "Map"};

  void UpdateDate(DateTime now);  // forgets what is of any other day, also of a later one
};

struct Dungeon : AutoExpandItemsContainer<DungeonLevel> {
  using AutoExpandItemsContainer::AutoExpandItemsContainer;
  ObservableProperty<bool> DoorUnlocked{this, "DoorUnlocked"};
  DungeonCache DailyCache{this, "DailyCache"};
  LoadOnlyNode LegacyMeta{this, "Meta"}, LegacyDailyChests{this, "DailyChests"};  // now in DungeonMeta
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
