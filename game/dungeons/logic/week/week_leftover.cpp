/*
 * Finds the reward tiers that a past week earned but never claimed, and adds up their rewards.
 */
#include "game/dungeons/logic/week/week_leftover.hpp"

#include <algorithm>

bool WeekLeftover::IsClaimed(int floor, int tierIndex) const {
  // Checking the range first keeps the shift valid. Claims of 5, binary 101, mean that tiers 0 and
  // 2 are claimed.
  return tierIndex >= 0 && tierIndex < MaxTiers && ClaimedTiers(floor) >> tierIndex & 1;
}

std::vector<std::pair<int, int>> WeekLeftover::UnclaimedTiers(const BountyTable& bounty) const {
  std::vector<std::pair<int, int>> unclaimed;
  for (int floor = 1; floor <= StageKey::Floors; ++floor)
    for (int tier = 0; tier < bounty.TierCount(); ++tier)
      if (FloorStars(floor) >= bounty.Thresholds[size_t(tier)] && !IsClaimed(floor, tier) &&
          bounty.HasTier(floor, tier))
        unclaimed.emplace_back(floor, tier);
  return unclaimed;
}

RewardBundle WeekLeftover::UnclaimedRewards(const BountyTable& bounty) const {
  RewardBundle all;
  for (auto [floor, tier] : UnclaimedTiers(bounty)) {
    for (const RewardEntry& entry : bounty.GetTier(floor, tier).Entries) {
      // Entries of the same kind and id are merged: 50 and 30 of one item become a single entry of
      // 80.
      auto same = [&](const RewardEntry& other) { return other.Kind == entry.Kind && other.Id == entry.Id; };
      auto listed = std::ranges::find_if(all.Entries, same);
      if (listed != all.Entries.end())
        listed->Amount += entry.Amount;
      else
        all.Entries.push_back(entry);
    }
  }
  return all;
}
