// The rules of the Rogue that need no hero.
#include "game/masteries/moves/defence/player_perfect_dodge.hpp"
#include "game/masteries/moves/stealth/player_crouch_arrows.hpp"
#include "game/masteries/moves/stealth/player_silent_kill.hpp"
#include "game/masteries/rogue/rogue_mastery_data.hpp"
#include "tests/game/support/hero_test.hpp"

TEST(RogueRules, WoundsAreRoundedToEvenAndHurtBossesLess) {
  using Bleed = RogueMastery_Bleed;
  // 10 * 0.25 = 2.5 becomes 2, while 14 * 0.25 = 3.5 becomes 4: halves go to the even neighbour.
  EXPECT_EQ(Bleed::WoundDamage(10, 0.25f, false, 1), 2);
  EXPECT_EQ(Bleed::WoundDamage(14, 0.25f, false, 1), 4);
  // 0.1 would round to 0, but a wound takes at least 1.
  EXPECT_EQ(Bleed::WoundDamage(10, 0.01f, false, 1), 1);
  // For a boss the last factor counts too: 300 * 0.3 / 3 = 30.
  EXPECT_EQ(Bleed::WoundDamage(300, 0.3f, true, 1.f / 3), 30);
  EXPECT_EQ(Bleed::TickDamagePerSecond(100, 0.1f, 0.01f, 1, false, 1), 1);
}

TEST(RogueRules, CoverOutlastsTheSpotWhileHeCrouches) {
  using Spot = RogueMastery_HidingSpot;
  // Cover lasts half a second past the current time: 10 + 0.5. The next line has its second flag
  // off and keeps the earlier end instead of moving it.
  EXPECT_EQ(Spot::CoverEndsAt(true, true, false, 10, 5, 0.5f), 10.5);
  EXPECT_EQ(Spot::CoverEndsAt(true, false, false, 10, 10.5, 0.5f), 10.5);
  // The end itself no longer counts as cover.
  EXPECT_FALSE(Spot::InCover(10.5, 10.5));
  // With the first flag off the cover is lost at once, although the earlier end was 20.
  EXPECT_FALSE(Spot::InCover(10, Spot::CoverEndsAt(false, true, true, 10, 20, 0.5f)));
}

// The pictures of the arrows point to the right.
TEST(RogueRules, CrouchArrowsPointAlongTheSlope) {
  const Vec3 slope = Normalized(Vec3{0, 1, 1});
  const struct {
    Vec3 Normal, Direction, Tip;
  } cases[] = {{Vec3::Up, {0, 0, 1}, {0, 0, 1}},
               {Vec3::Up, {1, 0, 0}, {1, 0, 0}},
               {Vec3::Up, {-0.6f, 0, -0.8f}, {-0.6f, 0, -0.8f}},
               {slope, {0, 0, 1}, Normalized(Vec3{0, -1, 1})}};
  for (const auto& one : cases) {
    const Quat pose = PlayerCrouchArrows::Pose(one.Normal, one.Direction, 0);
    EXPECT_NEAR(Distance(pose * Vec3::Right, one.Tip), 0, 0.001);
    // The picture's forward axis points into the ground, which lays it flat on the surface.
    EXPECT_NEAR(Distance(pose * Vec3::Forward, -one.Normal), 0, 0.001);
  }
}

TEST(RogueRules, ArrowsThatComeNearInTimeCanBeDodged) {
  const Vec3 body{0, 1, 0};
  // An arrow 4 m away at 20 m/s arrives in 0.2 s. Passing 0.5 m aside is still a hit and 0.7 m is
  // not, as the radius is 0.6. From 14 m it takes 0.7 s, over the time limit of 0.6.
  const struct {
    Vec3 From, Velocity;
    std::optional<float> Time;
  } cases[] = {{{0, 1, 4}, {0, 0, -20}, 0.2f},     // straight at the hero
               {{0.5f, 1, 4}, {0, 0, -20}, 0.2f},  // passes close to the hero
               {{0.7f, 1, 4}, {0, 0, -20}, std::nullopt},
               {{0, 1, 4}, {0, 0, 20}, std::nullopt},     // away from the hero
               {{0, 1, 14}, {0, 0, -20}, std::nullopt}};  // hits too late to count
  for (const auto& one : cases) {
    const auto time = PlayerPerfectDodge::TryGetProjectileHit(one.From, one.Velocity, {}, body, 0.6f, 0.6f);
    ASSERT_EQ(time.has_value(), one.Time.has_value()) << one.From.X << " " << one.From.Z;
    if (time) EXPECT_NEAR(*time, *one.Time, 0.001);
  }
  // The shot's time is the last argument. It must be strictly less than the second and at most the
  // first: 0.2 against 0.2 fails, 0.3 within 0.3 passes, and 0.4 is too late even with nothing to
  // compare it to.
  EXPECT_TRUE(PlayerPerfectDodge::ShotLandsFirst(0.3f, 0.25f, 0.1f));
  EXPECT_FALSE(PlayerPerfectDodge::ShotLandsFirst(0.3f, 0.2f, 0.2f));
  EXPECT_TRUE(PlayerPerfectDodge::ShotLandsFirst(0.3f, 0.4f, 0.3f));
  EXPECT_FALSE(PlayerPerfectDodge::ShotLandsFirst(0.3f, std::nullopt, 0.4f));
}
