/*
 * Adds conditions to the phases of DonatePackOffer, so that offers begin on deaths, fountains or
 * story progress. The checks read the save and change nothing; Activate and ActivateDiscount of
 * the base class move an offer on. Deaths and spawns are counted for the current character, while
 * the offer's own record is in the shared storage.
 */
#include "game/economy/offers/activation_offers.hpp"

#include "engine/data/types.hpp"
#include "game/app/gameplay/gameplay.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/world/travel/revive_fountain.hpp"

REGISTER_TYPE(DeathOrSpawnActivationDonatePackOffer);
REGISTER_TYPE(FountainActivationDonatePackOffer);
REGISTER_TYPE(SmashingPackOffer);
REGISTER_TYPE(SmashingPackOfferFountain);

static Progress& HeroProgress() { return Facade::Storage->CurrentCharacterStorage().Progress; }

// Offers that begin after the hero has died several times

void DeathOrSpawnActivationDonatePackOffer::Describe(Fields& f) {
  DonatePackOffer::Describe(f);
  f("activationDeath", _activationDeath);
  f("activationTimeFromFirstOpen", _activationTimeFromFirstOpen);
  f("decoyDurationSpawnsCount", _decoyDurationSpawnsCount);
  f("decoyPackDuration", _decoyPackDuration);
}

bool DeathOrSpawnActivationDonatePackOffer::AvailableForActivation() const {
  if (!DonatePackOffer::AvailableForActivation()) return false;
  // With the default of 3, the third death is enough.
  if (HeroProgress().Player.TotalDeathsCount < _activationDeath) return false;
  const FirstGameOpenCache& firstOpen = Facade::Storage->SharedStorage->PlayerCache.FirstGameOpenCache;
  // Without a recorded first opening there is no time to count from, so the offer waits.
  return firstOpen.Initialized && firstOpen.FirstOpenAt + _activationTimeFromFirstOpen < UtcNow();
}

// Both the spawns and the time must have passed, and the base class wants the offer still active,
// so the discount has to come before the first phase expires. Activated at spawn 12 with a count
// of 1, it can come from spawn 13 on.
bool DeathOrSpawnActivationDonatePackOffer::AvailableForDiscount() const {
  const Offer& stored = OfferStore();
  return DonatePackOffer::AvailableForDiscount() &&
         HeroProgress().Player.TotalSpawnCount >= stored.TotalSpawnsWhenActivated + _decoyDurationSpawnsCount &&
         stored.ActivatedAt + _decoyPackDuration < UtcNow();
}

// The spawn count is stored at every call, so calling this while AvailableForActivation is false
// would put the discount off.
void DeathOrSpawnActivationDonatePackOffer::Activate() {
  DonatePackOffer::Activate();
  OfferStore().TotalSpawnsWhenActivated = HeroProgress().Player.TotalSpawnCount;
}

// Offers that begin at certain fountains

void FountainActivationDonatePackOffer::Describe(Fields& f) {
  DonatePackOffer::Describe(f);
  f("fountains", _fountains);
  f("requireMedusaKilled", _requireMedusaKilled);
}

// The fountain and the story matter just for the beginning: once activated, the offer can go on to
// its next phase at another fountain. A respawn after death rules out both.
bool FountainActivationDonatePackOffer::AvailableForActivation() const {
  return DonatePackOffer::AvailableForActivation() && !Gameplay::RespawnedAfterDeath &&
         (OfferStore().Activated || (SpawnedAtOfferFountain() && StoryReached()));
}

bool FountainActivationDonatePackOffer::SpawnedAtOfferFountain() const {
  return _fountains.empty() || Contains(_fountains, HeroProgress().ActiveFountain.Fountain.Value());
}

bool FountainActivationDonatePackOffer::StoryReached() const {
  return !_requireMedusaKilled ||
         HeroProgress().Quests.TheCanyonThreat.DefeatTheCreature.State == Quest::States::Completed;
}

// Doesn't ask the base class, which would also let the offer begin as a decoy. Here the discount
// must have started and expired, with the last chance still unused.
bool SmashingPackOffer::AvailableForActivation() const {
  return !IsBought() && IsExpired() && !IsDecoy() && OfferStore().LastChance && HasLastChance();
}

// Unlike the base class, this doesn't need an active offer, because the discount is what begins
// it. ActivateDiscount clears the decoy flag, so this is false from then on.
bool SmashingPackOffer::AvailableForDiscount() const {
  const auto fountain = ReviveFountain::ActiveInstance;
  return !IsBought() && IsDecoy() && fountain && fountain->Object().Find<SmashingPackOfferFountain>();
}
