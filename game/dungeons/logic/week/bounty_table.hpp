// What a dungeon pays for the stars of a floor.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

enum class RewardKind { Item, Currency };

struct RewardEntry {
  RewardKind Kind = RewardKind::Item;
  std::string Id;
  int64_t Amount = 0;

  friend bool operator==(const RewardEntry&, const RewardEntry&) = default;
};

struct RewardBundle {
  std::vector<RewardEntry> Entries;

  bool IsEmpty() const { return Entries.empty(); }
  friend bool operator==(const RewardBundle&, const RewardBundle&) = default;
};

// A ladder of tiers, the same for every floor: a tier opens at a number of the floor's stars, and pays a bundle of its
// own on each floor.
struct BountyTable {
  std::vector<int> Thresholds;                   // stars, by tier
  std::vector<std::vector<RewardBundle>> Tiers;  // by floor (floor 1 first), then by tier

  int TierCount() const { return int(Thresholds.size()); }
  int FloorCount() const { return int(Tiers.size()); }

  bool HasTier(int floor, int tierIndex) const;
  const RewardBundle& GetTier(int floor, int tierIndex) const;  // throws std::out_of_range when there is none

  // Adds a sentence for each mistake in the table's data.
  static void Validate(const BountyTable* table, std::vector<std::string>& problems);
};
