/*
 * Works out from the save and the clock whether a free pack can be taken, and books each claim. No
 * timer restores a pack: IsUsedUp and TimesLeft derive that whenever they are asked, and the cache
 * is only rewritten by the next NoteClaim. Claim books and grants within one SaveDeal, either its
 * own or that of the chest.
 */
#include "game/economy/shop/free_pack_data.hpp"

#include <algorithm>

#include "engine/data/types.hpp"
#include "game/economy/shop/donate_chest_data.hpp"
#include "game/items/gifts.hpp"
#include "game/items/inventory/sourced_rewards_receiver.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/services/save_deal.hpp"
#include "game/services/time/date_time_provider.hpp"
#include "game/services/time/server_time.hpp"

REGISTER_TYPE(FreePackData);

void FreePackData::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("restoreAfterDelay", _restoreAfterDelay);
  f("rewardedAdPrice", _rewardedAdPrice);
  f("rewards", _rewards);
  f("chestData", _chestData);
  f("times", _times);
}

FreePackCache& FreePackData::Cache() const {
  return Facade::Storage->SharedStorage->PlayerCache.DonateShopCache.FreePacksCacheV2[_guid];
}

// A clock that was set back doesn't count until it has caught up.
TimeSpan FreePackData::RestoreTimeLeft() const {
  // With 20 hours remaining and last seen at 10:00, 14 hours are left at 16:00. If the clock is
  // set back to 08:00, the passed time is held at zero and all 20 remain.
  const FreePackCache& cache = Cache();
  const TimeSpan passed = std::max(Facade::DateTimeProvider->Now() - cache.LastSeen.Value(), TimeSpan());
  return std::max(cache.RemainingRestoreDuration.Value() - passed, TimeSpan());
}

// A pack is only restored by a clock that is synchronised with a server.
bool FreePackData::IsUsedUp() const {
  // Without a delay to restore it, a claimed pack stays used up for good.
  return Cache().Claimed &&
         !(IsDaily() && Facade::ServerDateTimeProvider->IsDateTimeSynchronized() && RestoreTimeLeft() == TimeSpan());
}

bool FreePackData::IsAvailable() const {
  return Facade::ServerDateTimeProvider->IsDateTimeSynchronized() && !IsUsedUp();
}

// A pack with three times gives 3 when new, 2 after one claim and 0 after three. Once restored it
// gives 3 again, although the cache still holds 0.
int FreePackData::TimesLeft() const {
  const FreePackCache& cache = Cache();
  const bool isRestored = cache.Claimed && !IsUsedUp();
  return isRestored || !cache.RemainingClaimCountInitialized ? _times : cache.RemainingClaimCount.Value();
}

std::optional<DateTime> FreePackData::RestoresAtDateTime() const {
  if (!IsDaily()) return std::nullopt;
  // Names a moment one second past the end of the wait, so even with nothing left to wait for it
  // lies in the future.
  return Facade::DateTimeProvider->UtcNow() + RestoreTimeLeft() + TimeSpan(0, 0, 1);
}

void FreePackData::NoteClaim() const {
  FreePackCache& cache = Cache();
  // TimesLeft reads the very fields that are set below, so it has to come first. For a restored
  // pack it starts again from the full number.
  cache.RemainingClaimCount = TimesLeft() - 1;
  cache.RemainingClaimCountInitialized = true;
  cache.Claimed = cache.RemainingClaimCount < 1;
  // Uses up the ads watched for this claim; any beyond the price still count for the next.
  cache.AdWatchesCount -= _rewardedAdPrice.value_or(0);
  if (!IsDaily()) return;
  // Every claim of such a pack starts the wait anew, not just the one that uses it up.
  cache.RemainingRestoreDuration = *_restoreAfterDelay;
  cache.LastSeen = std::max(cache.LastSeen.Value(), Facade::DateTimeProvider->Now());
}

Task<> FreePackData::Claim() const {
  if (!Facade::ServerDateTimeProvider->IsDateTimeSynchronized()) co_return;
  if (_chestData) {
    // The booking takes the place of a payment, so the chest runs it in the same SaveDeal as its
    // rewards. It returns true because there is nothing to refuse.
    co_await _chestData->Open({this, [this] {
                                 NoteClaim();
                                 return true;
                               }});
    co_return;
  }
  SourcedRewardsReceiver receiver(*Facade::RewardsReceiver, ItemSource::FreeChest, AssetName());
  IRewardsReceiver::Items received;
  SaveDeal([&] {
    NoteClaim();
    received = receiver.Receive(AsGifts(_rewards));
  });
  // Shown only after the deal, when the rewards already belong to the hero.
  co_await receiver.ShowReceived(received, Showing::AtOnce);
}
