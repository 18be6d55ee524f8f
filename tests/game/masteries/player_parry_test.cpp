/*
 * Times a heavy attack against a real satyr's blow and checks whether it becomes a parry. The
 * fixture counts parries through the Parried event, while the tests differ in the mastery's level
 * and in how late the button is pressed.
 */
#include "game/masteries/moves/defence/player_parry.hpp"

#include "game/enemies/framework/ai.hpp"
#include "tests/game/support/fight_test.hpp"

namespace {
class Parry : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    Wear("Item-Xiphos");
    _satyr = Spawn("Enemy-Satyr", {0, 0, 2}, Quat::Look(-Vec3::Forward)).Find<AI>();
    Hero().Find<PlayerParry>()->Parried.Add(&Hero(), [this](AI&) { ++_parries; });
  }
  void PressHeavyWhenHisBlowIs(float secondsAway) {
    // While no blow is on its way the time counts as infinite, so the wait goes on, for up to 20
    // seconds.
    ASSERT_TRUE(StepUntil([&] { return PlayerParry::TryGetTimeToHit(*_satyr).value_or(Infinity) <= secondsAway; }, 20));
    Tap(HeavyAttack);
  }
  Ref<AI> _satyr;
  int _parries = 0;
};

TEST_F(Parry, APressInTheWindowTurnsTheBlowAndBreaksHisStance) {
  Learn("Mastery-Warfare-Parry", 3);
  PressHeavyWhenHisBlowIs(0.28f);
  EXPECT_EQ(Playing(), "Parry 0");
  Step(0.7);
  EXPECT_EQ(_parries, 1);
  EXPECT_EQ(Hero().Health()->Value(), 100);
  EXPECT_EQ(StaminaSpent(), 0);
  EXPECT_TRUE(Hero().Find<PlayerParry>()->IsStanceBroken(*_satyr));
}

TEST_F(Parry, APressTooEarlyIsAHeavyAttack) {
  Learn("Mastery-Warfare-Parry", 1);
  // The same 0.28 s is early enough for a parry at level 3, so the window grows with the level.
  PressHeavyWhenHisBlowIs(0.28f);
  EXPECT_EQ(Playing(), "Hero-Heavy-1");
}

TEST_F(Parry, MustBeLearned) {
  PressHeavyWhenHisBlowIs(0.1f);
  Step(0.3);
  EXPECT_EQ(_parries, 0);
  EXPECT_LT(Hero().Health()->Value(), 100);
}
}  // namespace
