// How much the hero has bought from merchants and in the shop panel, keyed by the Guids of MerchantData and
// DonatePanelShopData, and how much merchants have bought from him, keyed by the Guids of MerchantDataSell.
#pragma once
#include "game/core/from_older_saves.hpp"
#include "game/core/items_container.hpp"
#include "game/save/schema/economy/daily_counter.hpp"

struct MerchantItemState : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<int> PurchasedCount{this, "PurchasedCount"};
  ObservableProperty<int> AdWatchesCount{this, "AdWatchesCount"};  // ads watched so far to pay for the item
};

// How much the hero has bought of a merchant's stock, keyed by the ids of its entries. The stock itself follows from
// PlayerLevel and Seed, and is regenerated from time to time.
struct MerchantState : AutoExpandItemsContainer<MerchantItemState>, IFromOlderSaves {
  using AutoExpandItemsContainer::AutoExpandItemsContainer;
  ObservableProperty<int> PlayerLevel{this, "PlayerLevel", 1};  // the hero's level when the stock was generated
  ObservableProperty<int> LegacySeed{this, "Seed"};
  EncryptedProperty_Int Seed{this, "SeedV2"};
  ObservableProperty<DateTime> RegeneratedAt{this, "RegeneratedAt"};  // Utc
  DailyCounter Refreshes{this, "Refreshes"};

  void Upgrade() override { EncryptionMigrationUtils::CopyPlain(LegacySeed, Seed); }
};
using MerchantStates = AutoExpandItemsContainer<MerchantState>;

// How much a merchant has bought from the hero. The used amounts are reset each day and by a refresh. The limits are in
// MerchantDataSell: Capacity and AvailableGold are unused here.
struct MerchantSellState : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<DateTime> LastUpdatedAd{this, "LastUpdatedAd"};  // local time of the last reset
  ObservableProperty<int> Capacity{this, "Capacity", 50}, UsedCapacity{this, "UsedCapacity"};
  ObservableProperty<int> PreviewExtraUsedCapacity{this, "PreviewExtraUsedCapacity", 0, SkipStorageAll};
  ObservableProperty<int> AvailableGold{this, "AvailableGold", 10'000}, UsedGold{this, "UsedGold"};
  DailyCounter Refreshes{this, "Refreshes"};

  static constexpr int ExtraCapacity = 0;
  int TotalCapacity() const { return Capacity + ExtraCapacity; }
};
using MerchantSellStates = AutoExpandItemsContainer<MerchantSellState>;
