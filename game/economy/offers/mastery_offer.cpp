#include "game/economy/offers/mastery_offer.hpp"

#include "engine/data/types.hpp"
#include "game/app/gameplay/gameplay.hpp"
#include "game/economy/offers/offers_provider.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/equipment/equipment_set_data.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/masteries/mastery_data.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(MasteryDonatePackOffer);

static CharacterStorage& Hero() { return Facade::Storage->CurrentCharacterStorage(); }

void MasteryDonatePackOffer::Describe(Fields& f) {
  DonatePackOffer::Describe(f);
  f("mastery", _mastery, Fill::Required);
  f("set", _set);
  f("minCharacterLevel", _settings.MinCharacterLevel);
  f("minMasteryPoints", _settings.MinMasteryPoints);
  f("qualifiedHours", _settings.QualifiedHours);
  f("quietHoursAfterOtherOffer", _settings.QuietHoursAfterOtherOffer);
}

MasteryOfferFacts MasteryDonatePackOffer::Facts() const {
  return {.CharacterLevel = Hero().Progress.Player.Level.Level(),
          .MasteryPoints = MasteryPoints(),
          .QualifiedSince = OfferStore().QualifiedSince,
          .LastOtherOfferPopupAt = LastOtherOfferPopupAt(),
          .OwnsWholeSet = OwnsWholeSet(),
          .Bought = IsBought(),
          .AfterDeath = Gameplay::RespawnedAfterDeath};
}

bool MasteryDonatePackOffer::AvailableForActivation() const {
  return DonatePackOffer::AvailableForActivation() && !Gameplay::RespawnedAfterDeath &&
         (OfferStore().Activated || Verdict() == MasteryOfferVerdict::Activate);
}

void MasteryDonatePackOffer::TrackSpawn() {
  Offer& stored = OfferStore();
  if (stored.Activated) return;
  const bool qualifies = MasteryOfferRules::Qualifies(Hero().Progress.Player.Level.Level(), MasteryPoints(), _settings);
  stored.QualifiedSince = MasteryOfferRules::QualifiedSince(stored.QualifiedSince, qualifies, UtcNow());
}

int MasteryDonatePackOffer::MasteryPoints() const {
  int points = 0;
  for (const MasterySkill& skill : _mastery->StoreMastery().Items()) points += skill.Level;
  return points;
}

bool MasteryDonatePackOffer::OwnsWholeSet() const {
  return _set &&
         _set->IsComplete([](EquipmentData& piece) { return InventoryExtensions::HasItem(Hero().Inventory, piece); });
}

DateTime MasteryDonatePackOffer::LastOtherOfferPopupAt() const {
  std::vector<DateTime> activations;
  for (const auto& other : Facade::OffersProvider->Offers())
    if (other.Get() != this && other->OfferStore().Activated) activations.push_back(other->OfferStore().ActivatedAt);
  return MasteryOfferRules::LastPopupAt(Facade::Storage->SharedStorage->PlayerCache.IapLocalCache.LastOfferPopupAt,
                                        activations);
}
