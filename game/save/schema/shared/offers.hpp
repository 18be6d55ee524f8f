// The state of the shop's timed pack offers. All times are Utc.
#pragma once
#include "game/save/schema/world/object_states.hpp"

struct Offer : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<DateTime> ActivatedAt{this, "ActivatedAt"};  // when the first phase or, later, the discount began
  ObservableProperty<bool> Activated{this, "Activated"};
  ObservableProperty<bool> Purchased{this, "Purchased"};    // one of its packs has been taken
  ObservableProperty<bool> IsDecoy{this, "IsDecoy", true};  // the first phase, before the discount
  ObservableProperty<int> TotalSpawnsWhenActivated{this, "TotalSpawnsWhenActivated"};
  ObservableProperty<bool> DiscountShown{this, "DiscountShown"};
  ObservableProperty<bool> LastChance{this, "LastChance", true};  // the last-chance phase hasn't begun
  ObservableProperty<int> MerchantSchemaClicks{this, "MerchantSchemaClicks"};
  ObservableProperty<int> MerchantSchemaClicksWhenActivated{this, "MerchantSchemaClicksWhenActivated"};
  ObservableProperty<int> RerunCount{this, "RerunCount"};
  ObservableProperty<DateTime> RerunEndedAt{this, "RerunEndedAt"};
  ObservableProperty<DateTime> SeenPhaseAt{this, "SeenPhaseAt"};  // the start of the phase that the player saw last
  ObservableProperty<DateTime> QualifiedSince{this, "QualifiedSince"};
};
using Offers = AutoExpandItemsContainer<Offer>;  // keyed by the Guid of the offer

// Offers that the player missed can be repeated, one at a time.
struct OfferRerunsCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<DateTime> NextAt{this, "NextAt"};  // the earliest time for the next repeated offer
  ObservableProperty<std::string> LiveOffer{this, "LiveOffer"};
  ObservableProperty<DateTime> LiveStartedAt{this, "LiveStartedAt"}, LiveDiscountAt{this, "LiveDiscountAt"},
      LiveEndsAt{this, "LiveEndsAt"};
};

struct IapLocalCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ::Offers Offers{this, "Offers"};
  OfferRerunsCache OfferReruns{this, "OfferReruns"};
  ObservableProperty<DateTime> LastOfferPopupAt{this, "LastOfferPopupAt"};  // of a popup that opened by itself
  ObjectStates<> PacksTaken{this, "PacksTaken"};                            // keyed by the name of the pack
};
