/*
 * Checks the arithmetic by which resource spots are stocked. Time is cut into numbered cycles, and
 * each cycle picks some spots of a pool. The tests cover the edges of a cycle, the share of spots
 * over many cycles and the exact pick of one.
 */
#include "game/economy/resources/resource_cycle.hpp"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <set>

namespace {
const ResourceCycleSettings HalfDays{TimeSpan(12, 0, 0), TimeSpan(6, 0, 0), 1.5, 0.75};

std::vector<Guid> NineSpots() {
  std::vector<Guid> spots;
  for (int i = 1; i <= 9; ++i) spots.push_back(*Guid::Parse(fmt::format("0102030{}-0506-0708-090a-0b0c0d0e0f10", i)));
  return spots;
}

TEST(ResourceCycle, AHarvestLastsToTheEndOfItsCycle) {
  const Guid spot = NineSpots().front();
  const DateTime until = ResourceCycle::HarvestedUntil(DateTime(2026, 3, 4, 10), HalfDays.Cycle);
  EXPECT_EQ(until, DateTime(2026, 3, 4, 12));
  EXPECT_FALSE(ResourceCycle::IsAvailable(spot, {&spot, 1}, HalfDays, "", until - TimeSpan(1), until));
  EXPECT_TRUE(ResourceCycle::IsAvailable(spot, {&spot, 1}, HalfDays, "", until, until));
  // One tick before the epoch belongs to cycle -1, so the index rounds down, not towards zero.
  EXPECT_EQ(ResourceCycle::Index(ResourceCycle::Epoch() - TimeSpan(1), HalfDays.Cycle), -1);
  EXPECT_THROW(ResourceCycle::Index(until, TimeSpan()), std::out_of_range);
}

TEST(ResourceCycle, EachCycleStocksItsShareOfAPool) {
  auto pool = NineSpots();
  // A spot that is listed twice counts once, so no cycle may stock 10.
  pool.push_back(pool.front());
  std::set<size_t> counts;
  int alone = 0;
  for (int index = 0; index < 400; ++index) {
    counts.insert(ResourceCycle::ActiveSpots(pool, HalfDays, "thistle", index).size());
    alone += ResourceCycle::IsActive(pool.front(), {}, HalfDays, "thistle", index);
  }
  EXPECT_EQ(counts, (std::set<size_t>{5, 6, 7, 8, 9}));
  // A share of 0.75 over 400 cycles makes 300.
  EXPECT_NEAR(alone, 300, 30);
}

// All devices have to agree, in every version. The numbers are those of a separate calculation.
TEST(ResourceCycle, TheOrderOfSpotsNeverChanges) {
  std::string order;
  // Character 7 of the text is the digit that NineSpots varies.
  for (const Guid& spot : ResourceCycle::ActiveSpots(NineSpots(), HalfDays, "thistle", -3)) order += spot.ToString()[7];
  EXPECT_EQ(order, "84263");
}
}  // namespace
