/*
 * Checks the puzzles of single rooms: what a block, a key and often a floor roll, and how play
 * then changes that state. A test usually rolls a puzzle, compares it with fixed results, and
 * plays it through to IsSolved with some refused moves on the way. The state is carried from one
 * expectation to the next, so the order of the calls matters. Out-of-range numbers are tried as
 * well, and they must be ignored, not fail.
 */
#include "game/dungeons/logic/rooms/barrier_puzzle.hpp"
#include "game/dungeons/logic/rooms/brazier_puzzle.hpp"
#include "game/dungeons/logic/rooms/crate_puzzle.hpp"
#include "game/dungeons/logic/rooms/plate_puzzle.hpp"
#include "game/dungeons/logic/rooms/secret_room.hpp"
#include "game/dungeons/logic/rooms/shade_rite.hpp"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

// The rolls expected here were worked out by a second implementation.
namespace {
// The fixed rolls below depend on this Guid together with the key, so changing either one means
// working out the expected values anew.
const Guid PuzzleBlock = *Guid::Parse("6f0c1d5e-03ab-4c21-9b7d-0123456789ef");
}

TEST(BarrierPuzzle, RollsExtraWavesFromTheFifthFloorOn) {
  BarrierPuzzle puzzle = BarrierPuzzle::Roll(PuzzleBlock, "puzzle", 5);
  ASSERT_EQ(puzzle.ExtraWaves(1).size(), 1u);
  EXPECT_THAT(puzzle.ExtraWaves(1)[0],
              ElementsAre(AmbushSpawn{1, AmbushSlot::Ranged, 0.07505033684401496, 0.9492102934028815},
                          AmbushSpawn{1, AmbushSlot::Melee, 0.8994269764734042, 0.7864531693501722}));
  // One floor lower the same block and key give no extra wave, and a pylon that doesn't exist
  // gives an empty list.
  EXPECT_THAT(BarrierPuzzle::Roll(PuzzleBlock, "puzzle", 4).ExtraWaves(1), IsEmpty());
  EXPECT_THAT(puzzle.ExtraWaves(3), IsEmpty());
}

TEST(BarrierPuzzle, OpensWhenEachPylonWasHeld) {
  BarrierPuzzle puzzle = BarrierPuzzle::Roll(PuzzleBlock, "puzzle", 1);
  // Starts as true to show that a refused Start also writes to it.
  bool wakes = true;
  EXPECT_FALSE(puzzle.Start(3, wakes));
  EXPECT_FALSE(wakes);
  EXPECT_EQ(puzzle.Tick(9, true), BarrierHold::Idle);

  ASSERT_TRUE(puzzle.Start(1, wakes));
  EXPECT_TRUE(wakes);
  EXPECT_FALSE(puzzle.Start(0, wakes)) << "another one is held";
  EXPECT_FALSE(wakes);
  EXPECT_EQ(puzzle.Tick(1.5, true), BarrierHold::Holding);
  // A negative time doesn't take back what was held: the progress stays at 1.5 of 2 seconds, which
  // is 0.75.
  EXPECT_EQ(puzzle.Tick(-1, true), BarrierHold::Holding);
  EXPECT_EQ(puzzle.HoldProgress(), 0.75);
  // A false second argument breaks off the hold and its progress is lost, so the next Start begins
  // at zero.
  EXPECT_EQ(puzzle.Tick(1, false), BarrierHold::Cancelled);
  EXPECT_EQ(puzzle.HoldProgress(), 0);

  ASSERT_TRUE(puzzle.Start(1, wakes));
  EXPECT_FALSE(wakes) << "its guards are awake";
  EXPECT_EQ(puzzle.Tick(2, true), BarrierHold::Done);
  EXPECT_TRUE(puzzle.IsOff(1));
  EXPECT_FALSE(puzzle.Start(1, wakes));

  ASSERT_TRUE(puzzle.Start(0, wakes));
  // Switching off another pylon leaves the hold on 0 alone. Switching off the held one ends the
  // hold, and as 1 was held before, all three are now off.
  puzzle.SwitchOff(2);
  EXPECT_EQ(puzzle.Holding(), 0);
  puzzle.SwitchOff(0);
  EXPECT_EQ(puzzle.Holding(), -1);
  EXPECT_TRUE(puzzle.IsSolved());
}

TEST(BrazierPuzzle, RollsItsGoalThenItsChannelsThenItsStart) {
  BrazierPuzzle linked = BrazierPuzzle::Roll(PuzzleBlock, "puzzle", true);
  EXPECT_EQ(linked.Goal(), BrazierGoal::LightAll);
  EXPECT_TRUE(linked.ChannelFlowsFromA(0));
  EXPECT_FALSE(linked.ChannelFlowsFromA(2));
  std::vector<int> targets;
  for (int i = 0; i < 6; ++i) targets.push_back(linked.LinkTarget(i));
  EXPECT_THAT(targets, ElementsAre(1, -1, -1, -1, 2, 3));
  // Bit i stands for brazier i: 52 is 4 + 16 + 32, so 2, 4 and 5 burn. Without channels the same
  // block and key give 14, which is 1, 2 and 3.
  EXPECT_EQ(linked.Mask(), 52u);
  EXPECT_EQ(BrazierPuzzle::Roll(PuzzleBlock, "puzzle", false).Mask(), 14u);
  EXPECT_EQ(BrazierPuzzle::Roll(PuzzleBlock, "24", true).Mask(), 42u) << "its first start was too easy";
  EXPECT_EQ(BrazierPuzzle::Roll(PuzzleBlock, "39", true).Mask(), 3u) << "its first start was too easy";
}

TEST(BrazierPuzzle, TouchingASourceAlsoChangesTheChannelsEnd) {
  BrazierPuzzle puzzle = BrazierPuzzle::Roll(PuzzleBlock, "puzzle", true);  // 2, 4 and 5 burn
  EXPECT_EQ(puzzle.Done(), 3);
  puzzle.Touch(6);
  puzzle.Touch(-1);
  EXPECT_EQ(puzzle.Touches(), 0);
  // Brazier 0 has 1 as its target, so both change. The channel works one way only: touching 1
  // afterwards changes just 1. Another touch of 1 and one of 3 then light all six, and the two
  // touches out of range aren't among the 4 counted.
  puzzle.Touch(0);
  EXPECT_TRUE(puzzle.IsLit(0) && puzzle.IsLit(1));
  puzzle.Touch(1);
  EXPECT_TRUE(puzzle.IsLit(0) && !puzzle.IsLit(1));
  puzzle.Touch(1);
  puzzle.Touch(3);
  EXPECT_TRUE(puzzle.IsSolved());
  EXPECT_EQ(puzzle.Touches(), 4);
}

TEST(CratePuzzle, RollsSlotsAndCratesByFloor) {
  const CrateLayout& crypt = CrateLayout::Of(CrateLayoutKind::Crypt);
  CratePuzzle puzzle = CratePuzzle::Roll(PuzzleBlock, "puzzle", 5, crypt);
  EXPECT_THAT(puzzle.ActiveSlots(), ElementsAre(1, 2, 3, 4));
  EXPECT_TRUE(puzzle.IsCrateActive(4));
  EXPECT_FALSE(puzzle.IsCrateActive(5));
  EXPECT_EQ(CratePuzzle::Roll(PuzzleBlock, "puzzle", 4, crypt).Needed(), 3);

  CratePuzzle echoes = CratePuzzle::Roll(PuzzleBlock, "puzzle", 2, CrateLayout::Of(CrateLayoutKind::EchoesFoundation));
  EXPECT_THAT(echoes.ActiveSlots(), ElementsAre(1, 2));
  EXPECT_TRUE(echoes.IsCrateActive(0) && echoes.IsCrateActive(1));

  EXPECT_FALSE(puzzle.Fill(0, 2)) << "not active";
  // A crate of -1 fills the slot without using a crate. The next Fill is refused because the slot
  // is full, and it must leave crate 2 unused for slot 2.
  EXPECT_TRUE(puzzle.Fill(1, -1));
  EXPECT_FALSE(puzzle.Fill(1, 2));
  EXPECT_FALSE(puzzle.IsCrateUsed(2));
  EXPECT_TRUE(puzzle.Fill(2, 2));
  EXPECT_TRUE(puzzle.IsCrateUsed(2));
  EXPECT_EQ(puzzle.Done(), 2);
  puzzle.FillAll();
  EXPECT_TRUE(puzzle.IsSolved() && puzzle.IsSlotFilled(3) && puzzle.IsCrateUsed(4));
  // A cell is 2.5 wide, so -1 and 2 become -2.5 and 5.
  EXPECT_EQ(CrateCell(-1, 2).ToString(), "(-2.5, 5)");
}

// Searches outward from each crate spot, one push at a time. Each crate is tried alone, so the
// others don't stand in its way.
TEST(CrateLayout, LetsEveryCrateBePushedOntoEverySlot) {
  for (auto kind : {CrateLayoutKind::Crypt, CrateLayoutKind::EchoesFoundation}) {
    const CrateLayout& layout = CrateLayout::Of(kind);
    auto contains = [](const auto& cells, CrateCell cell) { return std::ranges::count(cells, cell) > 0; };
    auto inside = [&](CrateCell cell) {
      return cell.X >= layout.MinX && cell.X <= layout.MaxX && cell.Z >= layout.MinZ && cell.Z <= layout.MaxZ;
    };
    EXPECT_TRUE(inside(layout.Entry));
    for (CrateCell crate : layout.CrateSpots) {
      std::vector<CrateCell> reached{crate};
      // The list grows while it is walked, which is why this uses an index: push_back may move the
      // elements and would break an iterator. A cell is added only once, so the search ends.
      for (size_t i = 0; i < reached.size(); ++i)
        for (CrateCell step : CratePuzzle::Directions) {
          // Whoever pushes stands on the other side of the crate: a step of (1, 0) from (0, 0)
          // leads to (1, 0) and needs (-1, 0) to be inside the room.
          CrateCell from = reached[i], to{from.X + step.X, from.Z + step.Z}, pusher{from.X - step.X, from.Z - step.Z};
          if (inside(pusher) && inside(to) && !contains(layout.Blocked, to) && !contains(reached, to))
            reached.push_back(to);
        }
      for (CrateCell slot : layout.Slots)
        EXPECT_TRUE(contains(reached, slot)) << crate.ToString() << " to " << slot.ToString();
    }
  }
}

TEST(PlatePuzzle, StartsAgainAfterAWrongPlate) {
  PlatePuzzle puzzle = PlatePuzzle::Roll(PuzzleBlock, "puzzle", 3);
  EXPECT_THAT(puzzle.Sequence(), ElementsAre(3, 5, 7));
  // A higher floor continues the same sequence and doesn't roll another, so the first three plates
  // stay the same.
  EXPECT_THAT(PlatePuzzle::Roll(PuzzleBlock, "puzzle", 4).Sequence(), ElementsAre(3, 5, 7, 0));
  EXPECT_THAT(PlatePuzzle::Roll(PuzzleBlock, "puzzle", 7).Sequence(), ElementsAre(3, 5, 7, 0, 1));

  EXPECT_EQ(puzzle.Press(3), PlatePress::Correct);
  // A plate that is already done is ignored and isn't a mistake. Plate 7 is a mistake although it
  // belongs to the sequence, because 5 was due, and it sets Done back to 0.
  EXPECT_EQ(puzzle.Press(3), PlatePress::Ignored);
  EXPECT_EQ(puzzle.Press(9), PlatePress::Ignored);
  EXPECT_EQ(puzzle.Press(7), PlatePress::Wrong);
  EXPECT_EQ(puzzle.Done(), 0);
  EXPECT_EQ(puzzle.Mistakes(), 1);
  EXPECT_EQ(puzzle.Press(3), PlatePress::Correct);
  EXPECT_EQ(puzzle.Press(5), PlatePress::Correct);
  EXPECT_TRUE(puzzle.IsPlateDone(5) && !puzzle.IsPlateDone(7) && puzzle.IsStepDone(1) && !puzzle.IsStepDone(2));
  EXPECT_EQ(puzzle.Press(7), PlatePress::Solved);
  // Once the puzzle is solved, a plate outside the sequence no longer counts as wrong.
  EXPECT_EQ(puzzle.Press(0), PlatePress::Ignored);

  EXPECT_EQ(PlatePuzzle::PlateX(3), -4);
  EXPECT_EQ(PlatePuzzle::PlateZ(8), -13);
}

TEST(ShadeRite, OpensWhenAllShadesAreHome) {
  EXPECT_THAT(ShadeRite::StartSpots(PuzzleBlock, "puzzle", 7, 4), ElementsAre(3, 6, 2, 0));
  // With fewer spots than shades there are only as many starts as spots, since two shades don't
  // share one.
  EXPECT_EQ(ShadeRite::StartSpots(PuzzleBlock, "puzzle", 2, 4).size(), 2u);
  EXPECT_THAT(ShadeRite::StartSpots(PuzzleBlock, "puzzle", -1, 4), IsEmpty());
  // The count goes by floor, but an endless run has 5 even on floor 1. Only the first entry names
  // its type, and the others take it from there.
  for (auto [floor, endless, count] :
       {std::tuple{2, false, 3}, {3, false, 4}, {5, false, 4}, {6, false, 5}, {1, true, 5}})
    EXPECT_EQ(ShadeRite::CountFor(floor, endless), count) << floor;

  ShadeRite rite(2);
  EXPECT_TRUE(rite.Catch(1));
  EXPECT_FALSE(rite.Catch(1));
  EXPECT_FALSE(rite.Catch(2));
  EXPECT_FALSE(rite.IsSolved());
  rite.Solve();
  EXPECT_TRUE(rite.IsSolved() && rite.IsHome(0));
  // A negative count means no shades, so nothing is left to catch.
  EXPECT_TRUE(ShadeRite(-2).IsSolved());
}

TEST(SecretRoom, HidesItsOpeningAndSinksItsWall) {
  EXPECT_EQ(SecretRoomPlan::Roll(PuzzleBlock, "c"), SecretOpening::HiddenLever);
  EXPECT_EQ(SecretRoomPlan::Roll(PuzzleBlock, "d"), SecretOpening::BreakableWall);

  // Sinks 3 deep in 2 seconds and fades out in the last 0.5. After 1 second it is down by 1.5, and
  // from then on it counts as revealed.
  SecretWallSlide slide(3, 2, 0.5f);
  EXPECT_EQ(slide.Sunk(-1), 0);
  EXPECT_EQ(slide.Sunk(1), 1.5f);
  EXPECT_EQ(slide.Sunk(9), 3);
  EXPECT_TRUE(slide.IsRevealed(1) && !slide.IsRevealed(0.9f) && slide.IsDone(2) && !slide.IsDone(1.9f));
  // The sound is at full volume from time 0 until 1.5 and then falls evenly: at 1.75 half of the
  // fade is left, which gives 0.5.
  for (auto [time, volume] : {std::pair{-0.1f, 0.0f}, {0, 1}, {1.5f, 1}, {1.75f, 0.5f}, {2, 0}})
    EXPECT_EQ(slide.Volume(time), volume) << time;

  // A negative depth becomes 0 and the time at least 0.01, which avoids a division by zero. The
  // fade is cut to the whole time.
  SecretWallSlide least(-1, 0, 5);
  EXPECT_EQ(least.Depth(), 0);
  EXPECT_EQ(least.Seconds(), 0.01f);
  EXPECT_EQ(least.FadeSeconds(), 0.01f);
}
