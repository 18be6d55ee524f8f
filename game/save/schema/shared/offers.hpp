// Where the shop's timed pack offers stand. All times are Utc.
#pragma once
#include "game/save/schema/world/object_states.hpp"

struct Offer : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<DateTime> ActivatedAt{this, "ActivatedAt"};  // when the present phase began
  ObservableProperty<bool> Activated{this, "Activated"};
  ObservableProperty<bool> Purchased{this, "Purchased"};    // one of its packs has been taken
  ObservableProperty<bool> IsDecoy{this, "IsDecoy", true};  // the first phase, before the discount
  ObservableProperty<int> TotalSpawnsWhenActivated{this, "TotalSpawnsWhenActivated"};
  ObservableProperty<bool> DiscountShown{this, "DiscountShown"};
  ObservableProperty<bool> LastChance{this, "LastChance", true};  // is still to come
  ObservableProperty<int> MerchantSchemaClicks{this, "MerchantSchemaClicks"};
  ObservableProperty<int> MerchantSchemaClicksWhenActivated{this, "MerchantSchemaClicksWhenActivated"};
  ObservableProperty<int> RerunCount{this, "RerunCount"};
  ObservableProperty<DateTime> RerunEndedAt{this, "RerunEndedAt"};
  ObservableProperty<DateTime> SeenPhaseAt{this, "SeenPhaseAt"};  // ActivatedAt of the phase that the player has seen
  ObservableProperty<DateTime> QualifiedSince{this, "QualifiedSince"};
};
using Offers = AutoExpandItemsContainer<Offer>;  // by the Guid of the offer

// Missed offers come again, one at a time.
struct OfferRerunsCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<DateTime> NextAt{this, "NextAt"};  // not before
  ObservableProperty<std::string> LiveOffer{this, "LiveOffer"};
  ObservableProperty<DateTime> LiveStartedAt{this, "LiveStartedAt"}, LiveDiscountAt{this, "LiveDiscountAt"},
      LiveEndsAt{this, "LiveEndsAt"};
};

struct IapLocalCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ::Offers Offers{this, "Offers"};
  OfferRerunsCache OfferReruns{this, "OfferReruns"};
  ObservableProperty<DateTime> LastOfferPopupAt{this, "LastOfferPopupAt"};  // that opened by itself
  ObjectStates<> PacksTaken{this, "PacksTaken"};                            // by the name of the pack
};
