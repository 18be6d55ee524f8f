// The save tree that all heroes of the player share.
#pragma once
#include "game/save/schema/items/inventory.hpp"
#include "game/save/schema/settings/settings.hpp"
#include "game/save/schema/shared/player_cache.hpp"
#include "game/save/schema/shared/shared_progress.hpp"

struct SharedStorageMigrateCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<bool> LegacyStorageMigrated{this, "LegacyStorageMigrated"};  // unused; kept for older saves
};

struct AchievementCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<int> CompletedSteps{this, "CompletedSteps"};
};
using AchievementsCache = AutoExpandItemsContainer<AchievementCache>;  // keyed by the id of the achievement

struct SharedStorage : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  static constexpr std::string_view Id = "shared-storage";  // the tree's key

  ::Settings Settings{this, "Settings", SkipStorageCloud};
  ::StorageMaster StorageMaster{this, "StorageMaster"};
  ::PlayerCache PlayerCache{this, "PlayerCache"};
  ObservableProperty<int> SelectedCharacterIndex{this, "SelectedCharacterIndex"};
  ::SharedStorageMigrateCache SharedStorageMigrateCache{this, "SharedStorageMigrateCache"};
  SharedProgress Progress{this, "Progress"};
  AchievementsCache Achievements{this, "Achievements"};

  // If the copies of two devices have the same value, their StorageMaster can be merged item by item: since the value
  // was set, each hero's TakenFromStorage lists what he took out.
  ObservableProperty<Guid> StorageNotes{this, "StorageNotes"};
};
