// A gift of the shop: some rewards or a chest, for nothing or for a few ads, once or again and again.
#pragma once
#include <optional>
#include <vector>

#include "engine/core/date_time.hpp"
#include "game/items/reward.hpp"

class DonateChestData;
struct FreePackCache;

// Packs carry the label "free-packs". All that changes is in the save. No pack can be taken before the clock has been
// synchronised with a server.
class FreePackData : public Asset {
 public:
  const ::Guid& Guid() const { return _guid; }
  bool IsDaily() const { return _restoreAfterDelay.has_value(); }
  std::optional<int> RewardedAdPrice() const { return _rewardedAdPrice; }
  int Times() const { return _times; }  // that it can be taken until it has to be restored
  const Ptr<DonateChestData>& ChestData() const { return _chestData; }
  FreePackCache& Cache() const;

  bool IsAvailable() const;
  int TimesLeft() const;                               // until it is used up
  std::optional<DateTime> RestoresAtDateTime() const;  // Utc; nullopt if it never comes again
  Task<> Claim() const;                                // the caller has checked that it is available

  void Describe(Fields& f) override;

 private:
  TimeSpan RestoreTimeLeft() const;
  bool IsUsedUp() const;
  void NoteClaim() const;

  ::Guid _guid;
  std::optional<TimeSpan> _restoreAfterDelay;
  std::optional<int> _rewardedAdPrice;  // how many ads the player watches for each claim
  std::vector<Reward> _rewards;
  Ptr<DonateChestData> _chestData;  // opened in place of the rewards
  int _times = 1;
};
