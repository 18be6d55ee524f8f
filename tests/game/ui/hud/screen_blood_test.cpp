#include "engine/ui/ui_group.hpp"
#include "tests/game/support/hero_test.hpp"

using ScreenBloodTest = HeroTest;

TEST_F(ScreenBloodTest, HitsAddUpToAFlashAndLowLifeBeatsUntilHeIsHealed) {
  const UiGroup& blood = *Spawn("BloodOverlay").Find<UiGroup>();
  Health& life = *Hero().Health();
  auto alphaAfter = [&](double pause, int damage) {
    Step(pause);
    life.TakeDamage(damage);
    Step();
    return blood.Alpha();
  };
  EXPECT_EQ(alphaAfter(0.1, 15), 0);
  EXPECT_EQ(alphaAfter(4.5, 15), 0);
  EXPECT_GT(alphaAfter(1, 15), 0.9f);

  life.TakeDamage(life.Value() - 15);
  Step(4);
  EXPECT_GE(blood.Alpha(), 0.5f);
  life.Heal(40);
  Step(1.1);
  EXPECT_EQ(blood.Alpha(), 0);

  // After a revive in the middle of a flash, nothing of the flash is left under the next beat.
  alphaAfter(0, 30);
  life.Restore();
  Step(5);
  life.SetValue(40);
  EXPECT_LT(alphaAfter(0, 1), 0.2f);
}
