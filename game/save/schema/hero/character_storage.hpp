// The save tree of one hero.
#pragma once
#include "game/save/schema/cloud_services.hpp"
#include "game/save/schema/economy/wallet.hpp"
#include "game/save/schema/hero/death_cache.hpp"
#include "game/save/schema/hero/progress.hpp"
#include "game/save/schema/items/inventory.hpp"
#include "game/save/schema/mail/mail.hpp"

// Flags for conversions and gifts that a hero's save gets only once.
struct CharacterMigrateCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<bool> SealsForFiveStarsEquipment{this, "SealsForFiveStarsEquipment"};
  ObservableProperty<bool> MapV2ToV3Cache{this, "MapV2ToV3Cache"};
  ObservableProperty<bool> DungeonDoorQuests{this, "DungeonDoorQuests"};
};

// What was already reported to the statistics service.
struct GameStatsCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObjectStates<> ReportedBosses{this, "ReportedBosses"}, ReportedQuests{this, "ReportedQuests"};
};

struct CharacterStorage : PropertiesContainer, IFromOlderSaves {
  using PropertiesContainer::PropertiesContainer;
  static std::string IdOf(int slot) { return fmt::format("character-saves-character-{}", slot); }  // the tree's key

  ::Wallet Wallet{this, "Wallet"};
  ::Inventory Inventory{this, "Inventory"};
  ::Progress Progress{this, "Progress"};
  ::CloudServices CloudServices{this, "CloudServices"};
  ::DeathCache DeathCache{this, "DeathCache"};
  ::CharacterMigrateCache CharacterMigrateCache{this, "CharacterMigrateCache"};
  ::GameStatsCache GameStatsCache{this, "GameStatsCache"};
  ::Mail Mail{this, "Mail"};

  // Keys of the equipment that the hero has taken out of the shared storage. On other devices it may still be there.
  AutoExpandItemsContainer<ObservableProperty<bool>> TakenFromStorage{this, "TakenFromStorage"};

  void Upgrade() override;
};
