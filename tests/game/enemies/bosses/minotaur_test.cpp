/*
 * Checks what ends the minotaur's ram: a wall, a column, his own death or the hero. Each test
 * takes him from Ramming when he has just begun to run, steps until he shows another animation,
 * and then looks at that animation and at the health of those involved. Obstacles are placed only
 * after Ramming returns, so they can't disturb the run-up.
 */
#include "game/combat/health/health.hpp"
#include "tests/game/enemies/enemy_test.hpp"

namespace {
class MinotaurTest : public EnemyTest {
 protected:
  // Returns the minotaur once he runs at the hero. Until then he is kept 7 m away, where his axe can't reach the hero.
  static AI& Ramming() {
    AI& minotaur = Enemy("Enemy-Minotaur", {0, 0, 7});
    minotaur.TargetFinder()->SetTarget(&Hero().Object());
    for (int i = 0; i < 60 * 60 && Shows(minotaur) != "RamRun"; ++i) {
      // He isn't teleported during RamStart, as that would disturb the start of the run being
      // waited for.
      if (Shows(minotaur) != "RamStart") minotaur.Teleport({0, 0, 7});
      Step(Frame);
    }
    EXPECT_EQ(Shows(minotaur), "RamRun");
    return minotaur;
  }
  static void RunOn(AI& minotaur) {
    for (int i = 0; i < 600 && Shows(minotaur) == "RamRun"; ++i) Step(Frame);
  }
};

TEST_F(MinotaurTest, AWallEndsTheRamAndHurtsHim) {
  AI& minotaur = Ramming();
  const int before = minotaur.Health()->Value();
  // The wall fills z from 2 to 3 and is 30 wide, so he can't reach the hero without meeting it.
  Box({0, 2, 2.5f}, {30, 4, 1});
  RunOn(minotaur);
  EXPECT_EQ(Shows(minotaur), "RamWall");
  EXPECT_EQ(minotaur.Health()->Value(), before - 10);
  Step(2 * Frame);
  EXPECT_TRUE(minotaur.Controller()->Enabled());
}

TEST_F(MinotaurTest, ColumnsThatOnlyHeBreaksShelterTheHeroOnce) {
  AI& minotaur = Ramming();
  const Ref<Health> column = Spawn("CourtColumn", {0, 0, 2.5f}).Find<Health>();
  column->TakeDamage(100, {&Hero().Object(), &Hero().Object()});
  EXPECT_EQ(column->Value(), column->MaxValue());
  RunOn(minotaur);
  EXPECT_EQ(Shows(minotaur), "RamAttack");
  // The broken column may already be destroyed, so the reference is tested before it is used.
  EXPECT_FALSE(column && column->IsAlive());
  EXPECT_EQ(Hero().Health()->Value(), Hero().Health()->MaxValue());
}

TEST_F(MinotaurTest, OneWhomTheWallKillsStaysDown) {
  AI& minotaur = Ramming();
  // The wall costs him 10, as the first test shows, so 5 points are too few to survive it.
  minotaur.Health()->SetValue(5);
  Box({0, 2, 2.5f}, {30, 4, 1});
  for (int i = 0; i < 600 && minotaur.Health()->IsAlive(); ++i) Step(Frame);
  // A survivor has his controller back after two frames, so waiting three shows that a dead one
  // doesn't get it back.
  Step(3 * Frame);
  EXPECT_FALSE(minotaur.Health()->IsAlive());
  EXPECT_FALSE(minotaur.Controller()->Enabled());
}

TEST_F(MinotaurTest, TheHeroIsTrampledOnce) {
  Hero().Health()->SetMaxValue(500);
  Hero().Health()->Restore();
  AI& minotaur = Ramming();
  RunOn(minotaur);
  EXPECT_EQ(Shows(minotaur), "RamAttack");
  const int after = Hero().Health()->Value();
  // He must lose something, but less than 2 * 38 = 76, so being hit for 38 twice would fail.
  EXPECT_GT(after, 500 - 2 * 38);
  EXPECT_LT(after, 500);
}
}  // namespace
