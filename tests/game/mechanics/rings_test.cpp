// The powers of two rings, Styx and Sun, and of an heirloom, Meleager's ember.
#include "game/combat/health/stamina.hpp"
#include "game/combat/weapons/ranged/weapon_bow.hpp"
#include "tests/game/mechanics/power_test.hpp"

namespace {
// Wears a ring or an heirloom, brings the hero's health to a chosen value and checks what a loss
// leaves him. Ring powers are given a moment after being put on, and the bow is fired for real.
// Invulnerability tells whether a death was turned aside, which health alone can't show.
class Rings : public PowerTest {
 protected:
  static void SetHealth(int value, int max) {
    Hero().Health()->SetMaxValue(max);
    Hero().Health()->SetValue(value);
  }
};

TEST_F(Rings, StyxTurnsOneDeathAside) {
  const auto ring = Wear("Item-RingStyx");
  AI& enemy = Statue("Enemy-Satyr", {0, 0, 1.5f});
  Step(0.5);
  Health& health = *Hero().Health();
  health.TakeDamage(health.Value() - 1);
  EXPECT_EQ(health.Value(), 1) << "it wouldn't have killed him";
  EXPECT_FALSE(Hero().Invulnerability.IsActive());
  health.Restore();
  // Exactly lethal, and dealt by the enemy, who is thus the one the wave throws back.
  health.TakeDamage(health.Value(), {&enemy.Object(), &enemy.Object()});
  EXPECT_EQ(health.Value(), 1);
  Hero().Equipment().Ring1().Equip(nullptr);
  Step(0.6);
  EXPECT_GT(enemy.Tf().Position().Z, 3) << "the wave throws him back";
  health.TakeDamage(100);
  EXPECT_EQ(health.Value(), 1) << "he is safe for a while, also without the ring";
  Step(5.1);
  EXPECT_FALSE(Hero().Invulnerability.IsActive());
  Hero().Equipment().Ring1().Equip(ring);
  Step(0.5);
  health.TakeDamage(100);
  EXPECT_FALSE(health.IsAlive()) << "putting it on again doesn't fill it";
}

TEST_F(Rings, AnArrowOfTheSunStrikesTwoEnemies) {
  Wear("Item-HuntingBow");
  Wear("Item-RingSun");
  AI& first = Statue("Enemy-SatyrBrute", {0, 0, 5});
  AI& second = Statue("Enemy-SatyrBrute", {2.5f, 0, 5});
  Step(0.5);
  Tap(LightAttack);
  ASSERT_TRUE(StepUntil([&] { return Lost(first) > 0; }, 4));
  EXPECT_EQ(Lost(second), 0);
  EXPECT_TRUE(StepUntil([&] { return Lost(second) > 0; }, 2));
  EXPECT_LT(Lost(second), Lost(first));
}

TEST_F(Rings, PulseNeverTakesTheLastOfHisHealth) {
  Wear("Item-MeleagerEmber");
  // The losses fit 2% of the maximum, with halves rounded to the even number: 2.5 becomes 2 and
  // 3.5 becomes 4. At least 1 is taken, but 1 always stays.
  struct {
    int Health, Max, Left;
  } cases[]{{100, 100, 98}, {125, 125, 123}, {175, 175, 171}, {10, 10, 9}, {3, 200, 1}, {1, 200, 1}};
  for (const auto& [health, max, left] : cases) {
    SetHealth(health, max);
    Hero().Stamina().TakeDamage(1);
    EXPECT_EQ(Hero().Health()->Value(), left) << health << " of " << max;
  }
  Wear("Item-RingGlassSun");  // this ring increases all damage to the hero
  Wear("Item-RingStyx");
  Step(0.5);
  // The pulse of 20 would leave 1, but the ring raises it. Styx would leave 1 as well, so only the
  // missing invulnerability shows that it wasn't used.
  SetHealth(21, 1000);
  Hero().Stamina().TakeDamage(1);
  EXPECT_EQ(Hero().Health()->Value(), 1);
  EXPECT_FALSE(Hero().Invulnerability.IsActive()) << "that was no death to turn aside";
}
}  // namespace
