/*
 * Pins down the pure rules behind the traps, which take times, positions and flags and touch no
 * scene. Most cases sit just inside or just outside a limit, so a changed constant or a comparison
 * that becomes strict shows up here first.
 */
#include "game/dungeons/logic/rooms/echoes/echoes_quarry_rules.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_topple_marks.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_trap_rules.hpp"

TEST(EchoesRules, MarksOfAMovementArePassedOnceEach) {
  // Counts the marks passed between two moments. A span that runs backwards passes none, so a
  // clock set back makes no noise.
  EXPECT_EQ(EchoesTrapRules::SwingEnds(0, 3.5f), 2);
  EXPECT_EQ(EchoesTrapRules::SwingEnds(0, 0.8f), 0);
  EXPECT_EQ(EchoesTrapRules::SwingEnds(3.5f, 0), 0);
  EXPECT_EQ(EchoesQuarryRules::BoomCreaks(0, 14), 2);
  // Both angles fit a full turn in 14 seconds: 21 is one and a half turns, hence 180, and -3.5 is
  // a quarter turn back, brought round to 270.
  EXPECT_NEAR(EchoesQuarryRules::BoomYaw(21), 180, 0.01);
  EXPECT_NEAR(EchoesQuarryRules::BoomYaw(-3.5f), 270, 0.01);
  EXPECT_EQ(EchoesTrapRules::SlipwayInterval(1.7), 6);
}

TEST(EchoesRules, ALoadReachesWhatStandsInItsTurnedSquare) {
  const Vec3 centre{10, 2, -4};
  const struct {
    Vec3 Offset;
    float Yaw;
    bool IsIn;
  } cases[] = {{{1, 0, 1}, 0, true},           {{1.01f, 0, 0}, 0, false}, {{1.3f, 0, 0}, 45, true},
               {{1.01f, 0, 1.01f}, 45, false}, {{0, -0.5f, 0}, 0, true},  {{0, -0.51f, 0}, 0, false},
               {{0, 2.59f, 0}, 0, true},       {{0, 2.61f, 0}, 0, false}};
  // The side is 2, so the edge lies at 1 and belongs to the square. Turned by 45 degrees, a corner
  // reaches 1.41 along x and 1.3 is inside.
  for (const auto& [offset, yaw, isIn] : cases)
    EXPECT_EQ(EchoesTrapRules::InSquare(centre, yaw, 2, centre + offset), isIn)
        << offset.X << " " << offset.Y << " " << yaw;

  // A slab of 4 x 1 m lies along x, and after a quarter turn along z.
  EXPECT_TRUE(EchoesQuarryRules::LandsOnSlab(centre, 90, {4, 1}, centre + Vec3(0, -10, 1.9f)));
  // 1.9 is within half the length, 2, but beyond half the width, 0.5.
  EXPECT_FALSE(EchoesQuarryRules::LandsOnSlab(centre, 90, {4, 1}, centre + Vec3(1.9f, 0, 0)));
  // Height counts upwards only: 1.6 above the slab is too high, while 10 below was still a
  // landing.
  EXPECT_FALSE(EchoesQuarryRules::LandsOnSlab(centre, 0, {4, 4}, centre + Vec3(0, 1.6f, 0)));
}

TEST(EchoesRules, ABlockTipsOnceItsMiddleIsBeyondTheEdge) {
  const Vec3 lip{0, 3, 0};
  EXPECT_FALSE(EchoesTrapRules::RollerTips(lip, Vec3::Forward, lip));
  // Only progress away from the lip matters, so 2 m sideways changes nothing. A block too far
  // below the lip doesn't tip, nor does one whose direction is straight down.
  EXPECT_TRUE(EchoesTrapRules::RollerTips(lip, {0, -5, 1}, {2, 3, 0.1f}));
  EXPECT_FALSE(EchoesTrapRules::RollerTips(lip, Vec3::Forward, {0, 2.4f, 1}));
  EXPECT_FALSE(EchoesTrapRules::RollerTips(lip, {0, -1, 0}, {0, 3, 1}));
}

TEST(EchoesRules, OnlyTheHerosBlowsWakeAStatue) {
  using Marks = EchoesToppleMarks;
  EXPECT_TRUE(Marks::WakesOnHit(false, true, true));
  EXPECT_FALSE(Marks::WakesOnHit(false, false, true));
  EXPECT_FALSE(Marks::WakesOnHit(true, true, false));
  // Holding for one second is enough, so a statue is still standing after 0.9.
  EXPECT_TRUE(Marks::WakesAt(4) && !Marks::HoldBroken(2.5f) && Marks::HoldDone(1) && !Marks::InRange(8));
}
