// The save tree that belongs to the player, whichever hero is played.
#pragma once
#include "game/save/schema/items/inventory.hpp"
#include "game/save/schema/settings/settings.hpp"
#include "game/save/schema/shared/player_cache.hpp"
#include "game/save/schema/shared/shared_progress.hpp"

struct SharedStorageMigrateCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<bool> LegacyStorageMigrated{this, "LegacyStorageMigrated"};  // kept for older saves
};

struct AchievementCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<int> CompletedSteps{this, "CompletedSteps"};
};
using AchievementsCache = AutoExpandItemsContainer<AchievementCache>;  // by the id of the achievement

struct SharedStorage : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  static constexpr std::string_view Id = "shared-storage";  // its key

  ::Settings Settings{this, "Settings", SkipStorageCloud};
  ::StorageMaster StorageMaster{this, "StorageMaster"};
  ::PlayerCache PlayerCache{this, "PlayerCache"};
  ObservableProperty<int> SelectedCharacterIndex{this, "SelectedCharacterIndex"};
  ::SharedStorageMigrateCache SharedStorageMigrateCache{this, "SharedStorageMigrateCache"};
  SharedProgress Progress{this, "Progress"};
  AchievementsCache Achievements{this, "Achievements"};

  // Copies with the same one agree on what was in the storage once, and the heroes have noted what they took since.
  ObservableProperty<Guid> StorageNotes{this, "StorageNotes"};
};
