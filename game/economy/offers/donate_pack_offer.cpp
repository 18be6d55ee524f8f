/*
 * Takes an offer through its phases: first the decoy, then the discount, then possibly a last
 * chance. The phase isn't stored as such but follows from the flags and the activation time in the
 * shared storage, which Activate, ActivateDiscount and SetPurchased change. The Shown methods put
 * a rerun, if there is a service for it, before this own phase, so windows should use them and not
 * the raw flags.
 */
#include "game/economy/offers/donate_pack_offer.hpp"

#include <algorithm>

#include "engine/data/types.hpp"
#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/economy/offers/offer_rerun_service.hpp"
#include "game/items/equipment/heal_potion_data.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/services/time/date_time_provider.hpp"

REGISTER_TYPE(DonatePackOffer);

static void Report(std::string_view prefix, const DonatePackOffer& offer) {
  FirebaseAnalyticsProvider::Send(fmt::format("{}{}", prefix, StringExtension::LastUnderscore(offer.AssetName())));
}

DateTime DonatePackOffer::UtcNow() { return Facade::DateTimeProvider->UtcNow(); }

void DonatePackOffer::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("tooltip", _tooltip);
  f("packDecoy", _packDecoy, Fill::Required);
  f("pack", _pack, Fill::Required);
  f("previewScene", _previewScene);
  f("previewSceneThumbnail", _previewSceneThumbnail);
  f("offerDuration", _offerDuration);
  f("showLastChance", _showLastChance);
}

// Its own phase

Offer& DonatePackOffer::OfferStore() const {
  // Kept outside the characters' storage, so a change of hero doesn't start the offer again.
  return Facade::Storage->SharedStorage->PlayerCache.IapLocalCache.Offers[_guid];
}

bool DonatePackOffer::IsActive() const {
  const Offer& stored = OfferStore();
  return stored.Activated && !stored.Purchased && !IsExpired();
}

bool DonatePackOffer::IsMissed() const {
  const Offer& stored = OfferStore();
  return OfferRerunRules::IsMissed({stored.Activated, stored.Purchased, stored.IsDecoy, IsExpired(), stored.LastChance},
                                   _showLastChance);
}

// The stored LastChance is true until the last chance is used up. If the offer doesn't show one,
// it can be activated just for the first time or to go from the decoy to the discount.
bool DonatePackOffer::AvailableForActivation() const {
  const Offer& stored = OfferStore();
  return !stored.Purchased && !IsActive() && stored.LastChance &&
         (_showLastChance || !stored.Activated || stored.IsDecoy);
}

bool DonatePackOffer::AvailableForDiscount() const { return !IsBought() && IsActive() && IsDecoy(); }

// One call makes one step at most. The first starts the decoy; after it has expired, the next
// starts the discount; after that has expired, another uses the last chance. Calls in a running
// phase, or after the last chance, change nothing.
void DonatePackOffer::Activate() {
  Offer& stored = OfferStore();
  if (!stored.Activated) {
    stored.Activated = true;
    stored.ActivatedAt = UtcNow();
    Report("Offer_Op_Decoy_", *this);
  } else if (!IsExpired() || !stored.LastChance) {
    return;
  } else if (stored.IsDecoy) {
    ActivateDiscount();
  } else {
    stored.LastChance = false;
    Report("Offer_Op_Last_", *this);
  }
}

void DonatePackOffer::ActivateDiscount() {
  Offer& stored = OfferStore();
  // Keeps a second call from restarting the time of a discount that already runs.
  if (!stored.IsDecoy) return;
  stored.IsDecoy = false;
  // Needed for an offer that begins with its discount and hasn't been through Activate.
  stored.Activated = true;
  stored.ActivatedAt = UtcNow();
  Report("Offer_Op_Disc_", *this);
}

void DonatePackOffer::SetPurchased() {
  // The rerun service is told first, while the record still says that the offer isn't purchased.
  if (Facade::OfferReruns) Facade::OfferReruns->Purchased(*this);
  OfferStore().Purchased = true;
}

// What the player sees

OfferRerunPart DonatePackOffer::RerunPart() const {
  return Facade::OfferReruns ? Facade::OfferReruns->PartOf(*this) : OfferRerunPart::None;
}

// Outside a rerun the stored flag decides. During one it is ignored, and the part called Full is
// shown like the decoy.
bool DonatePackOffer::ShownAsDecoy() const {
  const OfferRerunPart part = RerunPart();
  return part == OfferRerunPart::None ? IsDecoy() : part == OfferRerunPart::Full;
}

DateTime DonatePackOffer::ShownExpiredTime() const {
  return Facade::OfferReruns ? Facade::OfferReruns->PartEnd(*this) : UtsExpiredTime();
}

// Without the rerun service the start of the own phase is used.
DateTime DonatePackOffer::ShownPhaseStart() const {
  return Facade::OfferReruns ? Facade::OfferReruns->PhaseStart(*this) : OfferStore().ActivatedAt.Value();
}

// What is remembered is the start of the phase that was seen, not a mere flag, so a later phase
// can count as unseen again.
bool DonatePackOffer::HasUnseenPhase() const {
  return IsShown() && !OfferRerunRules::IsSeen(OfferStore().SeenPhaseAt, ShownPhaseStart());
}

void DonatePackOffer::MarkShownPhaseSeen() {
  if (HasUnseenPhase()) OfferStore().SeenPhaseAt = ShownPhaseStart();
}

// Compares the pack with the current character's inventory, although the offer itself is shared by
// the characters.
double DonatePackOffer::MissingItemsShare() const {
  std::vector<Ptr<ItemData>> gear;
  // Heal potions are left out, and a piece that is granted twice counts once. A pack with two
  // equal swords, a ring and a heal potion has two pieces; if the hero owns the ring, one of two
  // is missing.
  for (const Reward& reward : _pack->Rewards())
    if (reward.Item.As<EquipmentData>() && !reward.Item.As<HealPotionData>()) AddUnique(gear, reward.Item);
  const Inventory& inventory = Facade::Storage->CurrentCharacterStorage().Inventory;
  const auto isMissing = [&](auto& item) { return !InventoryExtensions::HasItem(inventory, *item); };
  // A pack without such gear passes 0 of 0, which MissingShare has to handle.
  return OfferRerunRules::MissingShare(int(std::ranges::count_if(gear, isMissing)), int(gear.size()));
}
