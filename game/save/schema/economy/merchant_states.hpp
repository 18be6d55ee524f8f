// What merchants have in stock and what they buy, by their Guids.
#pragma once
#include "game/core/from_older_saves.hpp"
#include "game/core/items_container.hpp"
#include "game/save/schema/economy/daily_counter.hpp"

struct MerchantItemState : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<int> PurchasedCount{this, "PurchasedCount"};
  ObservableProperty<int> AdWatchesCount{this, "AdWatchesCount"};  // towards an item that is paid with ads
};

// The stock, whose items are known by the ids of their entries. It is made anew from time to time.
struct MerchantState : AutoExpandItemsContainer<MerchantItemState>, IFromOlderSaves {
  using AutoExpandItemsContainer::AutoExpandItemsContainer;
  ObservableProperty<int> PlayerLevel{this, "PlayerLevel", 1};  // for which it was made
  ObservableProperty<int> LegacySeed{this, "Seed"};
  EncryptedProperty_Int Seed{this, "SeedV2"};
  ObservableProperty<DateTime> RegeneratedAt{this, "RegeneratedAt"};  // Utc
  DailyCounter Refreshes{this, "Refreshes"};

  void Upgrade() override { EncryptionMigrationUtils::CopyPlain(LegacySeed, Seed); }
};
using MerchantStates = AutoExpandItemsContainer<MerchantState>;

// What the hero sells. The used amounts count for a day, or until a refresh.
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
