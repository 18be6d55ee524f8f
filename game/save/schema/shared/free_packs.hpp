// The shop's free packs. Some can be claimed only once, others again after a while.
#pragma once
#include "game/core/items_container.hpp"

struct FreePackCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<bool> Claimed{this, "Claimed"};        // was used up; remains true when the pack is restored
  ObservableProperty<DateTime> LastSeen{this, "LastSeen"};  // RemainingRestoreDuration counts from then
  ObservableProperty<TimeSpan> RemainingRestoreDuration{this, "RemainingRestoreDuration"};
  ObservableProperty<int> RemainingClaimCount{this, "RemainingClaimCount"};
  ObservableProperty<bool> RemainingClaimCountInitialized{this, "RemainingClaimCountInitialized"};
  ObservableProperty<int> AdWatchesCount{this, "AdWatchesCount"};  // ads watched so far to pay for the pack
};
using FreePacksCache = AutoExpandItemsContainer<FreePackCache>;  // keyed by the Guid of the pack

struct DonateShopCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  FreePacksCache FreePacksCacheV2{this, "FreePacksCacheV2"};
};
