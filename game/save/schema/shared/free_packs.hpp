// The shop's free packs, which come back after a while.
#pragma once
#include "game/core/items_container.hpp"

struct FreePackCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<bool> Claimed{this, "Claimed"};  // used up for now
  ObservableProperty<DateTime> LastSeen{this, "LastSeen"};  // what is still to wait counts from then
  ObservableProperty<TimeSpan> RemainingRestoreDuration{this, "RemainingRestoreDuration"};
  ObservableProperty<int> RemainingClaimCount{this, "RemainingClaimCount"};
  ObservableProperty<bool> RemainingClaimCountInitialized{this, "RemainingClaimCountInitialized"};
  ObservableProperty<int> AdWatchesCount{this, "AdWatchesCount"};  // towards a pack that is paid with ads
};
using FreePacksCache = AutoExpandItemsContainer<FreePackCache>;  // by the Guid of the pack

struct DonateShopCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  FreePacksCache FreePacksCacheV2{this, "FreePacksCacheV2"};
};
