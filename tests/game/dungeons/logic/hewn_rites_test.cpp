/*
 * Checks two rites of the cave rooms, both rolled from a block's GUID, a key and the floor. In the
 * first, a wet hero makes offerings at the active spots. In the second, blocks are sunk one by
 * one, and the puzzle can work out an order for those that are left.
 */
#include <gmock/gmock.h>

#include "game/dungeons/logic/rooms/hewn/hewn_cave_causeway_puzzle.hpp"
#include "game/dungeons/logic/rooms/hewn/hewn_cave_lustration_rite.hpp"

using testing::ElementsAre;
using testing::Optional;

namespace {
// Parse returns an optional, which can be dereferenced here because the text is a well-formed
// GUID.
const Guid HewnBlock = *Guid::Parse("6f0c1d5e-03ab-4c21-9b7d-0123456789ef");
}

TEST(HewnCaveLustrationRite, TakesOneOfferingOfAWetHeroAtEachOfItsAltars) {
  using Result = HewnCaveLustrationRite::Result;
  for (auto [floor, altars] : {std::pair{1, 3}, {3, 3}, {4, 4}, {8, 4}})
    EXPECT_EQ(HewnCaveLustrationRite::Roll(HewnBlock, "key", floor).Altars(), altars) << floor;

  HewnCaveLustrationRite rite = HewnCaveLustrationRite::Roll(HewnBlock, "key", 1);
  EXPECT_EQ(rite.ActiveSpots(), HewnCaveLustrationRite::Roll(HewnBlock, "key", 1).ActiveSpots());
  for (int spot = 0; spot < HewnCaveLustrationRite::Spots; ++spot)
    EXPECT_EQ(rite.Offer(spot, false), rite.IsActive(spot) ? Result::Dry : Result::None);
  EXPECT_EQ(rite.Lit(), 0);

  // The altars are lit as third, first, second, since their order doesn't matter. A repeated
  // offering changes nothing, and the last altar left gives Open instead of Lit.
  const std::vector<int> spots = rite.ActiveSpots();
  EXPECT_EQ(rite.Offer(spots[2], true), Result::Lit);
  EXPECT_EQ(rite.Offer(spots[2], true), Result::None);
  EXPECT_EQ(rite.Offer(spots[0], true), Result::Lit);
  EXPECT_EQ(rite.Offer(spots[1], true), Result::Open);
  EXPECT_TRUE(rite.IsSolved());
}

TEST(HewnCaveCausewayPuzzle, SinksEachOfItsBlocksOnce) {
  EXPECT_FALSE(HewnCaveCausewayPuzzle::Roll(HewnBlock, "key", 4).Hard());
  EXPECT_TRUE(HewnCaveCausewayPuzzle::Roll(HewnBlock, "key", 5).Hard());
  EXPECT_TRUE(std::ranges::is_sorted(HewnCaveCausewayPuzzle::Roll(HewnBlock, "key", 5).Spots()));

  auto puzzle = HewnCaveCausewayPuzzle::Of(false, {0, 2, 4});
  EXPECT_FALSE(puzzle.Sink(1));
  EXPECT_TRUE(puzzle.Sink(4));
  EXPECT_FALSE(puzzle.Sink(4));
  // The solution covers what is left after spot 4 was sunk. SolveAll then appends those steps, so
  // the order keeps the player's own move first.
  EXPECT_THAT(puzzle.Solve(), Optional(ElementsAre(0, 2)));
  puzzle.SolveAll();
  EXPECT_TRUE(puzzle.IsSolved());
  EXPECT_THAT(puzzle.Order(), ElementsAre(4, 0, 2));
  EXPECT_FALSE(puzzle.Sink(0));
}

TEST(HewnCaveCausewayPuzzle, CanBeSolvedWhereverItsBlocksLie) {
  struct Case {
    std::vector<int> Spots, Easy, Hard;
  };
  // These are all ten ways to choose three of the spots 0 to 4. The order of a solution matters:
  // for {0, 1, 3} the easy puzzle starts with 0, the hard one with 3.
  const Case cases[] = {
      {{0, 1, 2}, {0, 1, 2}, {0, 1, 2}}, {{0, 1, 3}, {0, 1, 3}, {3, 0, 1}}, {{0, 1, 4}, {1, 0, 4}, {0, 1, 4}},
      {{0, 2, 3}, {0, 2, 3}, {3, 0, 2}}, {{0, 2, 4}, {2, 0, 4}, {0, 2, 4}}, {{0, 3, 4}, {3, 0, 4}, {3, 0, 4}},
      {{1, 2, 3}, {1, 2, 3}, {3, 1, 2}}, {{1, 2, 4}, {1, 2, 4}, {1, 2, 4}}, {{1, 3, 4}, {3, 1, 4}, {3, 1, 4}},
      {{2, 3, 4}, {3, 2, 4}, {3, 2, 4}},
  };
  for (const Case& one : cases) {
    EXPECT_THAT(HewnCaveCausewayPuzzle::Of(false, one.Spots).Solve(), Optional(one.Easy));
    EXPECT_THAT(HewnCaveCausewayPuzzle::Of(true, one.Spots).Solve(), Optional(one.Hard));
  }
  EXPECT_FALSE(HewnCaveCausewayPuzzle::Of(false, {4}).IsSolvable()) << "there are three bays";
}
