/*
 * Checks which reactions an enemy can be made to show and when it refuses them. Each attempt
 * returns whether it took hold, and After then plays three frames and reads the state that the
 * animator has reached. Falls, stuns, staggers, flinches and recoils are tried on enemies that
 * differ in size and guard, partly under an immunity or a timer.
 */
#include "game/mechanics/enemies/enemy_reactions.hpp"

#include "game/mechanics/memory/per_enemy_memory.hpp"
#include "tests/game/enemies/enemy_test.hpp"

namespace {
using namespace EnemyReactions;

struct EnemyReactionsTest : EnemyTest {
  static std::string_view After(AI& enemy) {  // what the enemy plays a moment later
    Step(3 * Frame);
    return Shows(enemy);
  }
};
}  // namespace

TEST_F(EnemyReactionsTest, ComeToTheEnemiesWhoCanShowThem) {
  AI& satyr = Statue("Enemy-Satyr", {0, 0, 4});
  AI& brute = Statue("Enemy-SatyrBrute", {3, 0, 4});
  const Source hero(Hero());

  // The brute can be stunned but not thrown to the ground.
  EXPECT_FALSE(TryKnockDown(hero, &brute));
  EXPECT_FALSE(TrySlamDown(hero, &brute));
  EXPECT_TRUE(TryStun(hero, &brute));
  EXPECT_EQ(After(brute), StunState.Text());

  const int health = satyr.Health()->Value();
  EXPECT_TRUE(CanSnare(&satyr) && !CanSnare(&brute));
  satyr.HitReactionImmunity.Activate("test");
  EXPECT_FALSE(TryStun(hero, &satyr) || TryStaggerOrFlinch(hero, &satyr) || CanSnare(&satyr));
  EXPECT_TRUE(TryKnockDown(hero, &satyr)) << "whoever takes no hit reactions still falls";
  EXPECT_EQ(After(satyr), FallBackwardState.Text()) << "away from the hero, whom it faces";
  EXPECT_TRUE(satyr.IsKnockedDown());
  satyr.HitReactionImmunity.TryDeactivate("test");
  EXPECT_FALSE(TryKnockDown(hero, &satyr) || TryStun(hero, &satyr) || CanFlinch(&satyr)) << "it lies";
  EXPECT_TRUE(CanReact(&satyr, true));
  EXPECT_EQ(satyr.Health()->Value(), health);

  ASSERT_TRUE(StepUntil([&] { return !satyr.IsKnockedDown(); }));
  // Without rotation the satyr has its back to the hero, so falling away from him now means
  // falling forward.
  satyr.Tf().SetRotation({});
  EXPECT_TRUE(TryKnockDown(hero, &satyr));
  EXPECT_EQ(After(satyr), FallForwardState.Text());
  ASSERT_TRUE(StepUntil([&] { return !satyr.IsKnockedDown(); }));
  // The last argument makes it fall backward, although the same blow has just thrown it forward.
  EXPECT_TRUE(TryKnockDown(hero, &satyr, true));
  EXPECT_EQ(After(satyr), FallBackwardState.Text());
}

TEST_F(EnemyReactionsTest, ATimerSparesTheEnemyForAWhile) {
  AI& satyr = Statue("Enemy-Satyr", {0, 0, 4});
  PerEnemyTimer timer;
  EXPECT_TRUE(TryKnockDown(Hero(), &satyr, false, &timer, 6));
  // Waits until the satyr could fall again while the timer still runs, so that only the timer can
  // be the reason for the refusal.
  ASSERT_TRUE(StepUntil([&] { return CanFall(&satyr) && timer.Remaining(&satyr) < 3; }));
  EXPECT_FALSE(TryKnockDown(Hero(), &satyr, false, &timer, 6));
  EXPECT_LT(timer.Remaining(&satyr), 3) << "a refusal doesn't begin it anew";
  ASSERT_TRUE(StepUntil([&] { return CanFall(&satyr) && timer.Remaining(&satyr) <= 0; }));
  EXPECT_TRUE(TryKnockDown(Hero(), &satyr, false, &timer, 6));
}

TEST_F(EnemyReactionsTest, ThoseWithoutAGuardFlinchInstead) {
  AI& boar = Statue("Enemy-Boar", {0, 0, 4});
  const int health = boar.Health()->Value();
  EXPECT_FALSE(CanStagger(&boar));
  EXPECT_TRUE(TryStaggerOrFlinch(Hero(), &boar));
  EXPECT_EQ(boar.Health()->Value(), health) << "in the next frame";
  // The flinch is a blow of 1 health that lands a frame later, which is why the value is unchanged
  // before this step.
  Step(2 * Frame);
  EXPECT_EQ(boar.Health()->Value(), health - 1);

  TryStaggerOrFlinch(Hero(), &boar);
  // With 1 health left the flinch's single point would be deadly, so it has to be left out.
  boar.Health()->SetValue(1);
  Step(2 * Frame);
  EXPECT_EQ(boar.Health()->Value(), 1) << "it would kill";
}

TEST_F(EnemyReactionsTest, ARecoilGoesOverIntoTheIdleState) {
  AI& satyr = Statue("Enemy-Satyr", {0, 0, 4});
  Recoil(&satyr, "Armed-GetHit-F2", 0.3f);
  EXPECT_EQ(After(satyr), "Armed-GetHit-F2");
  Step(0.5);
  EXPECT_EQ(Shows(satyr), "Neutral Idle");

  Recoil(&satyr, "Armed-GetHit-F2", 0.3f);
  Step(0.1);
  // Takes the layer over 0.1 seconds into a recoil of 0.3. When the recoil's time is up it must
  // not send the enemy to idle, since its own animation no longer plays.
  satyr.Animator()->Play({.Animation = "stun", .LockLayer = true, .IgnoreLocked = true});
  Step(0.5);
  EXPECT_EQ(Shows(satyr), "stun") << "whatever has replaced it stays";
}
