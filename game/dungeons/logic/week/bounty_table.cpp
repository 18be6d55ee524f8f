/*
 * Looks up a floor's reward tiers and checks the table's data. HasTier holds the bounds rule, and
 * GetTier relies on it before it indexes. Validate changes nothing and throws nothing of its own
 * for bad data: it appends messages to the caller's list, so one pass can report several mistakes.
 */
#include "game/dungeons/logic/week/bounty_table.hpp"

#include <stdexcept>

#include <fmt/format.h>

#include "game/dungeons/logic/stage_key.hpp"
#include "game/dungeons/logic/star_mask.hpp"

namespace {
// Count(StarMask::All) is 3, so this is three stars for each stage of a floor. A higher threshold
// could never be reached.
constexpr int MaxFloorStars = StageKey::StagesPerFloor * Count(StarMask::All);

// An empty bundle gives one message, as the loop then has nothing to visit. An amount of 0 is
// reported just like a negative one.
void ValidateBundle(const RewardBundle& bundle, const std::string& where, std::vector<std::string>& problems) {
  if (bundle.IsEmpty()) problems.push_back(where + " has no rewards");
  for (const RewardEntry& entry : bundle.Entries) {
    if (entry.Id.empty()) problems.push_back(where + " has an entry without an id");
    if (entry.Amount < 1)
      problems.push_back(fmt::format("{0}: {1} amount {2} is not positive", where, entry.Id, entry.Amount));
  }
}
}  // namespace

// Floors count from 1 and tiers from 0, so HasTier(2, 0) is about Tiers[1][0]. The row's own size
// is tested too, because a table that wasn't validated may have fewer bundles on a floor than
// thresholds.
bool BountyTable::HasTier(int floor, int tierIndex) const {
  return floor >= 1 && floor <= FloorCount() && tierIndex >= 0 && tierIndex < TierCount() &&
         size_t(tierIndex) < Tiers[size_t(floor - 1)].size();
}

// The reference points into Tiers, so it must not outlive the table or a change to its rows.
const RewardBundle& BountyTable::GetTier(int floor, int tierIndex) const {
  if (!HasTier(floor, tierIndex))
    throw std::out_of_range(fmt::format("no bounty tier {0} on floor {1}", tierIndex, floor));
  return Tiers[size_t(floor - 1)][size_t(tierIndex)];
}

void BountyTable::Validate(const BountyTable* table, std::vector<std::string>& problems) {
  if (!table) {
    problems.push_back("bounty table is missing");
    return;
  }

  const std::vector<int>& thresholds = table->Thresholds;
  if (thresholds.empty()) problems.push_back("no bounty thresholds");
  for (size_t i = 0; i < thresholds.size(); ++i) {
    if (thresholds[i] < 1 || thresholds[i] > MaxFloorStars)
      problems.push_back(fmt::format("threshold {0} = {1} is outside 1..{2}", i, thresholds[i], MaxFloorStars));
    // Growth must be strict: 3, 6, 6 is reported at index 2, since two tiers would otherwise open
    // at the same star.
    if (i > 0 && thresholds[i] <= thresholds[i - 1])
      problems.push_back(
          fmt::format("threshold {0} = {1} does not grow after {2}", i, thresholds[i], thresholds[i - 1]));
  }

  if (table->FloorCount() < 1 || table->FloorCount() > StageKey::Floors)
    problems.push_back(fmt::format("bounty has {0} floors, expected 1..{1}", table->FloorCount(), StageKey::Floors));
  for (size_t floor = 1; floor <= table->Tiers.size(); ++floor) {
    const std::vector<RewardBundle>& tiers = table->Tiers[floor - 1];
    if (tiers.size() != thresholds.size()) {
      problems.push_back(fmt::format("floor {0} has {1} tiers, expected {2}", floor, tiers.size(), thresholds.size()));
      // A row of the wrong length is reported once and its bundles are skipped, so their mistakes
      // show up only when the lengths match.
      continue;
    }
    for (size_t tier = 0; tier < tiers.size(); ++tier)
      ValidateBundle(tiers[tier], fmt::format("floor {0} tier {1}", floor, tier), problems);
  }
}
