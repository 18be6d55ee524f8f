/*
 * Checks two water puzzles whose size grows with the floor. The tide puzzle turns a roll into an
 * order of wheels and lowers the water as they are turned in that order, while the libation rite
 * takes one pour for each basin, in this test from the first to the last.
 */
#include <gmock/gmock.h>

#include "game/dungeons/logic/rooms/hewn/hewn_cave_libation_rite.hpp"
#include "game/dungeons/logic/rooms/hewn/hewn_cave_tide_puzzle.hpp"

using testing::ElementsAre;

TEST(HewnCaveTidePuzzle, RollsEveryOrderOfItsWheels) {
  EXPECT_THAT(HewnCaveTidePuzzle(1, 0).Prongs(), ElementsAre(1, 2, 3));
  // The roll picks from the orders in ascending sequence: 0.5 * 6 = 3 gives the fourth of six, 2 3
  // 1. Rolls outside the range end at the first or last order.
  EXPECT_THAT(HewnCaveTidePuzzle(4, 0.5).Prongs(), ElementsAre(2, 3, 1));
  EXPECT_THAT(HewnCaveTidePuzzle(4, 0.7).Prongs(), ElementsAre(3, 1, 2));
  EXPECT_THAT(HewnCaveTidePuzzle(5, 1).Prongs(), ElementsAre(4, 3, 2, 1));
  EXPECT_THAT(HewnCaveTidePuzzle(5, -2).Prongs(), ElementsAre(1, 2, 3, 4));
}

TEST(HewnCaveTidePuzzle, SinksWithEachRightWheelAndRisesWithAWrongOne) {
  HewnCaveTidePuzzle tide(1, 0.5);  // the right order is wheel 2, then 0, then 1
  struct {
    int Wheel;
    TideTurn Turn;
    // Each right wheel lowers the water by 0.5. A wrong one brings it back to -0.3 and undoes the
    // progress, so wheel 2, ignored while it was already turned, counts again afterwards.
    float Level;
  } const turns[]{{0, TideTurn::Surge, -0.3f},   {2, TideTurn::Lowered, -0.8f}, {2, TideTurn::Ignored, -0.8f},
                  {1, TideTurn::Surge, -0.3f},   {3, TideTurn::Ignored, -0.3f}, {-1, TideTurn::Ignored, -0.3f},
                  {2, TideTurn::Lowered, -0.8f}, {0, TideTurn::Lowered, -1.3f}, {1, TideTurn::Opened, -1.8f},
                  {0, TideTurn::Ignored, -1.8f}};
  for (int number = 0; const auto& [wheel, turn, level] : turns) {
    EXPECT_EQ(tide.Turn(wheel), turn) << number;
    EXPECT_NEAR(tide.Level(), level, 1e-5f) << number++;
  }
  EXPECT_EQ(tide.NextWheel(), -1);
}

TEST(HewnCaveLibationRite, AsksForMoreOnLowerFloors) {
  for (auto [floor, basins, risers] : {std::tuple{0, 3, 1}, {3, 3, 1}, {4, 4, 1}, {5, 4, 2}}) {
    HewnCaveLibationRite rite(floor);
    EXPECT_EQ(rite.Basins(), basins) << floor;
    EXPECT_EQ(rite.RisersPerPour(), risers) << floor;
    for (int basin = 0; basin < basins; ++basin) {
      EXPECT_FALSE(rite.IsSolved());
      EXPECT_TRUE(rite.Pour(basin));
      EXPECT_FALSE(rite.Pour(basin));
    }
    EXPECT_TRUE(rite.IsSolved());
    EXPECT_FALSE(rite.Pour(basins));
  }
}
