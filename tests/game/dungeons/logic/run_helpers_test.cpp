/*
 * Tests small helpers of a run against numbers worked out by hand: where thrown loot lands, how
 * fast it must start, and what the HUD shows, with fallbacks for input out of range.
 */
#include "game/dungeons/logic/run/dungeon_hud.hpp"
#include "game/dungeons/logic/run/loot_throw.hpp"

#include <gtest/gtest.h>

TEST(LootThrow, SpreadsItemsOnASpiral) {
  auto first = LootThrow::SpreadOffset(-3, 0, 2);
  EXPECT_DOUBLE_EQ(first.X, std::sqrt(0.5) * 0.43 * 2);
  EXPECT_EQ(first.Z, 0);
  // sqrt(5.5) * 0.43 is 1.008, which is capped at 1, so the item lies on the rim at the full
  // radius of 2.
  auto far = LootThrow::SpreadOffset(5, 1, 2);
  EXPECT_DOUBLE_EQ(std::hypot(far.X, far.Z), 2);
  EXPECT_DOUBLE_EQ(std::cos(5 * 2.399963229728653 + 1) * 2, far.X);
  EXPECT_EQ(std::abs(LootThrow::SpreadOffset(7, 1, -1).X), 0);
}

TEST(LootThrow, LandsAfterTheTimeOfFlight) {
  EXPECT_DOUBLE_EQ(LootThrow::LaunchVelocity(0, 0, 0, 1, -9.81).Y, 4.905);
  auto velocity = LootThrow::LaunchVelocity(3, 1, -2, 0.5, -10);
  EXPECT_DOUBLE_EQ(velocity.X * 0.5, 3);
  EXPECT_DOUBLE_EQ(velocity.Y * 0.5 - 10 * 0.5 * 0.5 / 2, 1);
  // A flight time of 0 counts as 0.05 s: -2 / 0.05 = -40.
  EXPECT_DOUBLE_EQ(LootThrow::LaunchVelocity(3, 1, -2, 0, -10).Z, -40);
}

TEST(DungeonHud, HintsAndShowsWhatAwaitsTheHero) {
  EXPECT_EQ(HudFoldHint::AfterTap(2), 1);
  EXPECT_EQ(HudFoldHint::AfterTap(0), 0);
  EXPECT_EQ(HudFoldHint::Badge(-1), 0);

  DayPlan day;
  day.Floors.push_back({.Floor = 2});
  day.Floors[0].Stages.resize(2);
  for (int stage : {1, 2}) day.Floors[0].Stages[size_t(stage - 1)].Key = {2, stage};
  day.Floors[0].Stages[1].Prediction.Facts.EndChallenge = "Boss";
  EXPECT_EQ(StageBarEnd::For(&day, {2, 2}), StageBarEndIcon::Boss);
  // A stage without an end challenge, one that the plan lacks and a missing plan share the default
  // icon.
  EXPECT_EQ(StageBarEnd::For(&day, {2, 1}), StageBarEndIcon::FinalChallenge);
  EXPECT_EQ(StageBarEnd::For(&day, {2, 3}), StageBarEndIcon::FinalChallenge);
  EXPECT_EQ(StageBarEnd::For(nullptr, {2, 2}), StageBarEndIcon::FinalChallenge);
}
