/*
 * Checks how Orniskra's reaction depends on the number and the pace of hits. Loss deals one hit,
 * measures it at once and then lets a frame pass, so hits in a loop come one frame apart.
 */
#include "game/combat/health/health.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "tests/game/enemies/enemy_test.hpp"

namespace {
class OrniskraTest : public EnemyTest {
 protected:
  static int Loss(AI& bird, SceneObject& by, int damage = 10) {
    const int before = bird.Health()->Value();
    Hit(bird, damage, by, {DamageType::Slash});
    const int lost = before - bird.Health()->Value();
    Step(Frame);
    return lost;
  }
  static SceneObject& Arrow() {
    SceneObject& arrow = Create("arrow");
    arrow.Add<Projectile>();
    return arrow;
  }
};

TEST_F(OrniskraTest, TheTenthHitMakesItRageForAWhile) {
  AI& bird = Statue("Enemy-Orniskra", {0, 0, 5});
  SceneObject& hero = Hero().Object();
  // Nine hits hurt in full, and only the odd ones show a flinch. The tenth starts the rage, in
  // which 10 damage becomes 1 until it wears off within 31 seconds.
  for (int hit = 1; hit < 10; ++hit) {
    EXPECT_EQ(Loss(bird, hero), 10);
    EXPECT_EQ(Shows(bird).starts_with("Hit from Front"), hit % 2 == 1) << hit << Shows(bird);
  }
  Loss(bird, hero);
  EXPECT_EQ(Shows(bird), "Taunt");
  EXPECT_EQ(Loss(bird, hero), 1);
  Step(31);
  EXPECT_EQ(Loss(bird, hero), 10);
}

TEST_F(OrniskraTest, OfTheArrowsOfASecondFiveHurt) {
  AI& bird = Statue("Enemy-Orniskra", {0, 0, 5});
  int hurt = 0;
  // Each shot is a new object, so the limit has to be counted by the bird and not by the arrow.
  for (int arrow = 0; arrow < 8; ++arrow) hurt += Loss(bird, Arrow()) > 0;
  EXPECT_EQ(hurt, 5);
  Step(1);
  EXPECT_EQ(Loss(bird, Arrow()), 10);
}
}  // namespace
