#include "game/economy/shop/free_pack_data.hpp"

#include <algorithm>

#include "engine/data/types.hpp"
#include "game/economy/shop/donate_chest_data.hpp"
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

// A clock that was set back doesn't count until it has caught up, and one that nobody vouches for not at all.
bool FreePackData::IsAvailable() const {
  FreePackCache& cache = Cache();
  if (!cache.RemainingClaimCountInitialized) {
    cache.RemainingClaimCountInitialized = true;
    cache.RemainingClaimCount = _times;
  }
  if (!Facade::ServerDateTimeProvider->IsDateTimeSynchronized()) return false;
  if (cache.Claimed && !IsDaily()) return false;

  const DateTime now = Facade::DateTimeProvider->Now(), lastSeen = cache.LastSeen;
  if (lastSeen < now) {
    cache.LastSeen = now;
    const TimeSpan left = cache.RemainingRestoreDuration.Value() - (now - lastSeen);
    cache.RemainingRestoreDuration = std::max(left, TimeSpan());
    if (cache.Claimed && left <= TimeSpan()) {
      cache.Claimed = false;
      cache.RemainingClaimCount = _times;
    }
  }
  return !cache.Claimed;
}

std::optional<DateTime> FreePackData::RestoresAtDateTime() const {
  if (!IsDaily()) return std::nullopt;
  return Facade::DateTimeProvider->UtcNow() + Cache().RemainingRestoreDuration.Value() + TimeSpan(0, 0, 1);
}

void FreePackData::NoteClaim() const {
  FreePackCache& cache = Cache();
  cache.RemainingClaimCount -= 1;
  cache.AdWatchesCount -= _rewardedAdPrice.value_or(0);
  if (cache.RemainingClaimCount < 1) cache.Claimed = true;
  if (IsDaily()) cache.RemainingRestoreDuration = *_restoreAfterDelay;
}

Task<> FreePackData::Claim() const {
  if (!Facade::ServerDateTimeProvider->IsDateTimeSynchronized()) co_return;
  if (_chestData) {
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
    received = receiver.Receive(_rewards);
  });
  if (!received.empty()) co_await receiver.ShowReceived(received);
}
