#include "game/masteries/moves/finishers/player_backstab.hpp"

#include "tests/game/support/hero_test.hpp"

using PlayerBackstabTest = HeroTest;

TEST_F(PlayerBackstabTest, KnowsWhoStandsBehindWhom) {
  const struct {
    Vec3 Attacker;
    float Cone, Reach;
    bool IsBehind;
  } cases[] = {
      {{0, 5, -1}, 90, 1.5f, true},    // heights don't count
      {{0, 0, -2}, 90, 1.5f, false},   // too far
      {{1, 0, -1.1f}, 90, 2, true},    // 42 degrees from straight behind
      {{1, 0, -0.9f}, 90, 2, false},   // 48 degrees
      {{1, 0, -0.01f}, 180, 2, true},  // all of the rear half
      {{1, 0, 0.01f}, 180, 2, false}, {{0, 0, 1}, 360, 2, true}, {{0, 0, -0.01f}, 360, 2, false},  // last: too near
  };
  for (const auto& [attacker, cone, reach, isBehind] : cases)
    EXPECT_EQ(PlayerBackstab::IsBehind({}, Vec3::Forward, attacker, cone, reach), isBehind)
        << attacker.X << " " << attacker.Z << " in " << cone;
}
