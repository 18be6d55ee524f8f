// The gorgon's pair of weapons: a heavy blow petrifies an enemy that looks at the hero, and a petrified enemy that
// breaks hurts others.
#include "game/mechanics/statuses/enemy_petrification.hpp"
#include "game/mechanics/statuses/enemy_stand.hpp"
#include "tests/game/mechanics/power_test.hpp"
#include "tests/game/support/fight_test.hpp"

namespace {
// Statues stand ahead of the hero along Z, so with a yaw of 0 they turn their backs to him.
constexpr float FacingAway = 0;

// Most tests place sturdy statues before the hero, strike with one or both weapons, and compare
// the loss with that of an earlier, usual strike. Whether a statue faces him is set by its yaw,
// which decides if it can be petrified.
class GorgonPair : public PowerTest {
 protected:
  static AI& Sturdy(Vec3 position, float yaw = FacingHero) {
    AI& enemy = Statue("Enemy-Satyr", position, {}, yaw);
    // The maximum is raised first, since Restore fills life only up to it. With 2000 the enemy
    // outlives the blows that are compared.
    enemy.Health()->SetMaxValue(2000);
    enemy.Health()->Restore();
    return enemy;
  }
  static void WearBoth() {
    Wear("Item-GorgonSword");
    Hero().Equipment().LeftArm().Equip(Give("Item-PerseusHarpe"));
    Step(0.3);
  }
};

TEST_F(GorgonPair, AHardBlowPetrifiesOnceWhoeverLooksAtTheHero) {
  Wear("Item-GorgonSword");
  AI& enemy = Sturdy({0, 0, 1.6f}, FacingAway);
  // Reports whether stone came within 1.5 seconds, then waits until the hero is free, so that the
  // next attack isn't tapped into the end of this one.
  auto turnsToStone = [&](ControlId attack) {
    Tap(attack);
    const bool isStone = StepUntil([&] { return enemy.IsPetrified(); }, 1.5);
    StepUntilFree();
    return isStone;
  };
  EXPECT_FALSE(turnsToStone(HeavyAttack)) << "it looks away";
  enemy.Tf().SetRotation(Quat::Euler(0, FacingHero, 0));
  EXPECT_FALSE(turnsToStone(LightAttack));
  EXPECT_TRUE(turnsToStone(HeavyAttack));
  // The stone has to wear off first, or the last check would merely see the old petrification.
  ASSERT_TRUE(StepUntil([&] { return !enemy.IsPetrified(); }, 2.5));
  EXPECT_FALSE(turnsToStone(HeavyAttack)) << "not so soon again";
}

TEST_F(GorgonPair, InAStrikeWithBothTheHarpeMeetsStoneAlready) {
  FightTest::Learn("Mastery-Warfare-DualStance");
  WearBoth();
  AI& enemy = Sturdy({0, 0, 1.6f}, FacingAway);
  const auto harpe = Load<WeaponData>("Item-PerseusHarpe");
  float cut = 0;
  enemy.Health()->DamageTaken.Add(&Hero(), [&](const DamageTakenEventArgs& hit) {
    // Both weapons land in this attack, so only the harpe's share is kept.
    if (Weapon::DataOf(hit.Damager) == harpe) cut = hit.Damage;
  });
  Swing(HeavyAttack);
  // The exchange empties cut, so the second swing can't pass on the number of the first.
  const float usual = std::exchange(cut, 0);
  EXPECT_GT(usual, 0);
  // The attack may have moved the hero, so the enemy is put at the same distance again, now
  // looking at him.
  enemy.Tf().SetPose(Position() + Vec3(0, 0, 1.6f), Quat::Euler(0, FacingHero, 0));
  Swing(HeavyAttack);
  // Against an enemy that can't move the harpe cuts 1.6 times as deep, so more than 1.5 shows that
  // the stone came before its cut.
  EXPECT_GT(cut, 1.5f * usual);
}

TEST_F(GorgonPair, ABrokenStatueStrikesThoseAroundAndPetrifiesWhoeverLooks) {
  WearBoth();
  AI& statue = Sturdy({0, 0, 1.6f});
  struct Case {
    AI& Enemy;
    bool IsStruck, IsPetrified;
  };
  // Measured from the statue at 1.6, the first two stand about 3.1 away and the last 6.9, beyond
  // its reach. Of the near ones only the one that looks at the hero may turn to stone.
  const Case cases[] = {{Sturdy({2, 0, 4}), true, true},
                        {Sturdy({-2, 0, 4}, FacingAway), true, false},
                        {Sturdy({0, 0, 8.5f}), false, false}};
  ASSERT_TRUE(EnemyPetrification::TryPetrify(&statue, "test", 9, nullptr));
  // With 1 life left, a light attack is enough to break it.
  statue.Health()->SetValue(1);
  Tap(LightAttack);
  ASSERT_TRUE(StepUntil([&] { return Lost(cases[0].Enemy) > 0; }, 2));
  Step(0.2);
  for (const auto& [enemy, isStruck, isPetrified] : cases) {
    SCOPED_TRACE(enemy.Tf().Position().X);
    EXPECT_EQ(Lost(enemy) > 0, isStruck);
    EXPECT_EQ(enemy.IsPetrified(), isPetrified);
  }
}

TEST_F(GorgonPair, ABossIsBrittleForAWhileInstead) {
  WearBoth();
  AI& boss = Statue("Enemy-Minotaur", {0, 0, 2.4f});
  boss.Health()->SetMaxValue(1000'000);
  boss.Health()->Restore();
  const int usual = Strike(boss, 100);
  Tap(HeavyAttack);
  // The probe itself strikes the boss at every try until one hits harder, which is why it was
  // given a million life.
  ASSERT_TRUE(StepUntil([&] { return Strike(boss, 100) > usual; }, 1.5));
  EXPECT_EQ(Strike(boss, 100), RoundToInt(1.3f * float(usual)));
  EXPECT_FALSE(boss.IsPetrified());
  Step(3.1);
  EXPECT_EQ(Strike(boss, 100), usual);
}

TEST_F(GorgonPair, TheHarpeCutsDeeperIntoThoseWhoCantMove) {
  Wear("Item-PerseusHarpe");
  AI& enemy = Sturdy({0, 0, 3});
  const int usual = Strike(enemy, 100);
  Step();
  ASSERT_TRUE(EnemyStand::Begin(&enemy, "test"));
  EXPECT_EQ(Strike(enemy, 100), RoundToInt(1.6f * float(usual)));
}
}  // namespace
