// What the game notes about the player and this installation.
#pragma once
#include "game/core/encrypted_property.hpp"
#include "game/core/from_older_saves.hpp"
#include "game/save/schema/cloud_services.hpp"
#include "game/save/schema/mail/mail.hpp"
#include "game/save/schema/shared/application_version_cache.hpp"
#include "game/save/schema/shared/free_packs.hpp"
#include "game/save/schema/shared/offers.hpp"

struct RateGameCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<bool> ClickedInSettings{this, "ClickedInSettings"};
};

struct FirstGameOpenCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<bool> Initialized{this, "Initialized"};
  ObservableProperty<DateTime> FirstOpenAt{this, "FirstOpenAt", DateTime::Max()};  // Utc; salts the random streams
  ObservableProperty<int> Sessions{this, "Sessions"};                              // starts of the game
};

// Flags for conversions of very old saves. They are kept, though nothing reads them any more.
struct MigrateCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<bool> BossRewards{this, "BossRewards"}, PendantSlot{this, "PendantSlot"},
      AdditionalInventoryCapacity{this, "AdditionalInventoryCapacity"}, InventoryAscension{this, "InventoryAscension"},
      Masteries5Lv3{this, "Masteries5Lv3"}, MasterySkillSlots{this, "MasterySkillSlots"};
};

// Which shaders have been compiled for the installed version.
struct ShaderWarmupCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ApplicationVersionCache WorldHardShadows{this, "WorldHardShadows"}, WorldSoftShadows{this, "WorldSoftShadows"},
      DungeonHardShadows{this, "DungeonHardShadows"}, DungeonSoftShadows{this, "DungeonSoftShadows"};
  // True while soft-shadow shaders are being compiled. If it is still true at a start, they probably crashed the game.
  ObservableProperty<bool> SoftShadowsPending{this, "SoftShadowsPending"};

  ApplicationVersionCache& World(bool softShadows) { return softShadows ? WorldSoftShadows : WorldHardShadows; }
  ApplicationVersionCache& Dungeon(bool softShadows) { return softShadows ? DungeonSoftShadows : DungeonHardShadows; }
};

struct ChargeableTool : PropertiesContainer, IFromOlderSaves {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<bool> Initialized{this, "Initialized"};  // has got its first charges; only UM_Styx sets it
  ObservableProperty<int> LegacyCharges{this, "Charges"};
  EncryptedProperty_Int Charges{this, "ChargesV2"};
  ObservableProperty<float> AccumulatedCharge{this, "AccumulatedCharge"};  // progress towards the next charge

  void Upgrade() override { EncryptionMigrationUtils::CopyPlain(LegacyCharges, Charges); }
};
using CooldownCollection = AutoExpandItemsContainer<ChargeableTool>;  // keyed by names like "UM_Styx"

struct SharedUniqueMechanics : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ::CooldownCollection CooldownCollection{this, "CooldownCollection"};
};

struct PlayerCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ::IapLocalCache IapLocalCache{this, "IapLocalCache"};
  ::CloudServices CloudServices{this, "CloudServices"};
  ::RateGameCache RateGameCache{this, "RateGameCache"};
  ::DonateShopCache DonateShopCache{this, "DonateShopCache"};
  ::FirstGameOpenCache FirstGameOpenCache{this, "FirstGameOpenCache"};
  ::MigrateCache MigrateCache{this, "MigrateCache"};
  ShaderWarmupCache ShaderWarmup{this, "ShaderWarmup", SkipStorageCloud};
  ApplicationVersionCache ContentPackOffer{this, "ContentPackOffer"};  // the player cancelled the automatic download
  ::SharedUniqueMechanics SharedUniqueMechanics{this, "SharedUniqueMechanics"};
  ::Mail Mail{this, "Mail"};
};
