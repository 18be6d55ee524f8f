// The stars and claims of a week that has ended, from which the game mails the rewards that nobody claimed.
#pragma once
#include <array>
#include <cstdint>
#include <utility>
#include <vector>

#include "game/dungeons/logic/stage_key.hpp"
#include "game/dungeons/logic/week/bounty_table.hpp"

class WeekLeftover {
 public:
  using PerFloor = std::array<int, StageKey::Floors>;  // floor 1 first

  static constexpr int MaxTiers = 31;  // that can count as claimed: a floor's claims are the bits of an int

  WeekLeftover(int oldCycleId, const PerFloor& floorStars, const PerFloor& claimedTiers)
      : _oldCycleId(oldCycleId), _floorStars(floorStars), _claimedTiers(claimedTiers) {}

  int OldCycleId() const { return _oldCycleId; }
  int FloorStars(int floor) const { return At(_floorStars, floor); }
  int ClaimedTiers(int floor) const { return At(_claimedTiers, floor); }
  bool IsClaimed(int floor, int tierIndex) const;

  std::vector<std::pair<int, int>> UnclaimedTiers(const BountyTable& bounty) const;  // floor and tier index
  RewardBundle UnclaimedRewards(const BountyTable& bounty) const;                    // one entry per item or currency

 private:
  static int At(const PerFloor& values, int floor) {
    return floor >= 1 && floor <= StageKey::Floors ? values[size_t(floor - 1)] : 0;
  }

  int _oldCycleId;
  PerFloor _floorStars, _claimedTiers;
};
