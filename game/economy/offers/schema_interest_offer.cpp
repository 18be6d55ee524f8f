/*
 * Lets a pack's offer appear once the hero has shown interest in schemas that make what the pack
 * holds. Merchant clicks are added up in the stored offer, while seen schemas are counted afresh
 * from the current character's inventory at each check. Activation saves the click count, which
 * the discount check then uses to tell new clicks from old ones.
 */
#include "game/economy/offers/schema_interest_offer.hpp"

#include <algorithm>

#include "engine/data/types.hpp"
#include "game/app/gameplay/gameplay.hpp"
#include "game/economy/offers/offers_provider.hpp"
#include "game/items/crafting/crafting_schema_data.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(SchemaInterestDonatePackOffer);

static bool IsRespawn() { return Gameplay::SpawnsThisSession > 1; }

void SchemaInterestDonatePackOffer::NotifyMerchantSchemaClicked(const CraftingSchemaData& schema) {
  if (!Facade::OffersProvider) return;
  for (const auto& offer : Facade::OffersProvider->Offers())
    if (const auto interested = offer.As<SchemaInterestDonatePackOffer>(); interested && interested->Tracks(schema))
      interested->OfferStore().MerchantSchemaClicks += 1;
}

bool SchemaInterestDonatePackOffer::AvailableForActivation() const {
  const Offer& stored = OfferStore();
  return !stored.Activated && !stored.Purchased && IsRespawn() &&
         (stored.MerchantSchemaClicks > 0 || SeenSchemasCount() >= 1);
}

bool SchemaInterestDonatePackOffer::AvailableForDiscount() const {
  const Offer& stored = OfferStore();
  // With 3 clicks at activation, a fourth is needed here. Seen schemas have no such saved count,
  // so it takes two, since one was enough to activate the offer.
  return stored.Activated && stored.IsDecoy && IsExpired() && !stored.Purchased && IsRespawn() &&
         (stored.MerchantSchemaClicks > stored.MerchantSchemaClicksWhenActivated || SeenSchemasCount() > 1);
}

void SchemaInterestDonatePackOffer::Activate() {
  DonatePackOffer::Activate();
  OfferStore().MerchantSchemaClicksWhenActivated = OfferStore().MerchantSchemaClicks;
}

bool SchemaInterestDonatePackOffer::Tracks(const CraftingSchemaData& schema) const {
  return std::ranges::any_of(RealPack()->Rewards(), [&](const Reward& reward) {
    // A reward without an item or a schema without a result matches nothing.
    return reward.Item && schema.Result() && reward.Item->Guid() == schema.Result()->Guid();
  });
}

int SchemaInterestDonatePackOffer::SeenSchemasCount() const {
  int count = 0;
  for (const auto& stack : Facade::Storage->CurrentCharacterStorage().Inventory.Stackables.Items()) {
    if (!stack.Seen) continue;
    const auto schema = Facade::TryGetItem<CraftingSchemaData>(stack.DataGuid);
    if (schema && Tracks(*schema)) ++count;
  }
  return count;
}
