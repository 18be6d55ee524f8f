// The hardest rules of three pairs: the strait, tooth and fangs, sun and moon.
#include "game/enemies/framework/boss.hpp"
#include "game/mechanics/enemies/enemy_reactions.hpp"
#include "game/mechanics/statuses/enemy_blindness.hpp"
#include "game/mechanics/statuses/enemy_facing_lock.hpp"
#include "game/mechanics/statuses/enemy_stand.hpp"
#include "game/mechanics/statuses/enemy_terror.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/defence/player_exhaustion.hpp"
#include "tests/game/mechanics/power_test.hpp"

namespace {
// Plays out each pair's rules on enemies set at chosen distances around the hero, who starts at
// the origin. Tests wait for a state to begin, then step past its expected end, so a hold that
// never starts fails as surely as one that stays too long. IsHeld gathers the different ways of
// holding an enemy, which lets a test show that none of them is at work. The last test drops the
// weapons in the middle of a hold.
class PairsOfSwords : public PowerTest {
 protected:
  static AI& Tough(AI& enemy, int health = 2000) {
    enemy.Health()->SetMaxValue(health);
    enemy.Health()->Restore();
    return enemy;
  }
  // Crown does nothing by itself. It carries the IBoss interface, so an ordinary enemy passes for
  // a boss.
  static AI& Crowned(AI& enemy) {
    class Crown : public Component, public IBoss {};
    enemy.Object().Add<Crown>();
    return Tough(enemy);
  }
  static void Hunt(AI& enemy) { enemy.TargetFinder()->SetTarget(&Hero().Object()); }
  // True for any of the five holds, so a false result rules them out together.
  static bool IsHeld(AI& enemy) {
    return EnemyStand::IsStanding(&enemy) || EnemyTerror::IsTerrified(&enemy) || EnemyBlindness::IsBlind(&enemy) ||
           EnemyFacingLock::IsLocked(&enemy) || enemy.IsRooted();
  }
  // The two frames give the powers time to end and release whom they hold.
  static void DropWeapons() {
    for (PlayerEquipmentSlot* hand : {&Hero().Equipment().RightArm(), &Hero().Equipment().LeftArm()})
      hand->Equip(nullptr);
    Step(2 * Frame);
  }
};

TEST_F(PairsOfSwords, CharybdisPullsOnlyWhoCanSlideAndStrikesAll) {
  Wear("Item-Charybdis");
  AI& struck = Tough(Statue("Enemy-Satyr", {0, 0, 1.6f}));
  AI& far = Tough(Statue("Enemy-Satyr", {5, 0, 0}));
  AI& rooted = Tough(Statue("Enemy-Satyr", {-5, 0, 0}));
  AI& brute = Tough(Statue("Enemy-SatyrBrute", {0, 0, -5}));
  // Roots this satyr, so it differs from the far one just in being unable to slide.
  rooted.RootHold().Activate("test");
  Tap(LightAttack);
  StepUntilFree();
  EXPECT_FALSE(Power()->IsCoolingDown()) << "that was no heavy blow";
  Tap(HeavyAttack);
  // The cooldown marks the moment the heavy blow sets off the pull, and the times below count from
  // here.
  ASSERT_TRUE(StepUntil([] { return Power()->IsCoolingDown(); }, 2));
  const int blow = Lost(struck);
  // The far satyr has come from 5 to less than 2.6, while the strike itself is still to come, as
  // the unchanged loss of the struck one shows.
  Step(0.9);
  EXPECT_LT(far.Tf().Position().X, 2.6f);
  EXPECT_NEAR(rooted.Tf().Position().X, -5, 0.1);
  EXPECT_NEAR(brute.Tf().Position().Z, -5, 0.1);
  EXPECT_EQ(Lost(struck), blow);
  ASSERT_TRUE(StepUntil([&] { return Lost(brute) > 0; }, 0.3));
  // Being too heavy or rooted saves nobody from the strike, just from the pull and the fall.
  EXPECT_EQ(Lost(far), Lost(brute));
  EXPECT_EQ(Lost(far), Lost(rooted));
  EXPECT_TRUE(far.IsKnockedDown());
  EXPECT_FALSE(rooted.IsKnockedDown() || brute.IsKnockedDown());
  Step(0.4);
  // The strike has thrown him outwards again, from under 2.6 to beyond 4.
  EXPECT_GT(far.Tf().Position().X, 4);
}

TEST_F(PairsOfSwords, ScyllaMeetsEachEnemyOnceUntilHeHasBeenAway) {
  Wear("Item-Scylla");
  AI& satyr = Tough(Statue("Enemy-Satyr", {0, 0, 1.8f}));
  AI& brute = Tough(Statue("Enemy-SatyrBrute", {0, 0, -2.2f}));
  Step(0.3);
  EXPECT_FALSE(IsHeld(satyr)) << "he hunts nobody";
  Hunt(satyr);
  Hunt(brute);
  ASSERT_TRUE(StepUntil([&] { return EnemyTerror::IsTerrified(&satyr); }, 0.3));
  // A brute can't be terrified: it loses 1 health and goes free.
  EXPECT_EQ(Lost(brute), 1) << "the big flinch";
  EXPECT_FALSE(IsHeld(brute));
  ASSERT_TRUE(StepUntil([&] { return !IsHeld(satyr); }, 1.7));
  // Going to 4 and back doesn't count as having been away, but going to 5.2 does.
  satyr.Tf().SetPosition({0, 0, 4});
  Step(0.3);
  satyr.Tf().SetPosition({0, 0, 1.8f});
  Step(0.3);
  EXPECT_FALSE(IsHeld(satyr)) << "he wasn't far enough away";
  satyr.Tf().SetPosition({0, 0, 5.2f});
  Step(0.3);
  satyr.Tf().SetPosition({0, 0, 1.8f});
  EXPECT_TRUE(StepUntil([&] { return IsHeld(satyr); }, 0.3));
}

TEST_F(PairsOfSwords, TheEddyTurnsBacksForDoubleThePrice) {
  // Reads the stamina at the same moment after each kick, so any recovery weighs equally in both
  // prices. It then waits until the hero can act, ready for the next kick.
  auto priceOfKick = [] {
    Hero().Stamina().Restore();
    const int before = Hero().Stamina().Value();
    Hero().Attacker().Kick();
    Step(0.5);
    const int paid = before - Hero().Stamina().Value();
    StepUntilFree();
    return paid;
  };
  AI& satyr = Tough(Statue("Enemy-Satyr", {0, 0, 1.4f}));
  // Measured with no blades worn, as the base for the doubled price.
  const int usual = priceOfKick();
  EXPECT_FALSE(EnemyFacingLock::IsLocked(&satyr));
  Wear("Item-Charybdis");
  Wear("Item-Scylla");
  // The first kick may have moved him, so he is put back within reach.
  satyr.Tf().SetPosition({0, 0, 1.4f});
  EXPECT_EQ(priceOfKick(), 2 * usual);
  EXPECT_TRUE(EnemyFacingLock::IsLocked(&satyr));
  // The hero stands at the origin and the satyr on positive Z, so a forward Z near 1 means its
  // back is turned to him.
  EXPECT_GT(satyr.Tf().Forward().Z, 0.9f) << "away from the hero";
}

TEST_F(PairsOfSwords, ASnareThatKillsSetsTheNextOneWithTheSameBite) {
  Wear("Item-BoarsTooth");
  Wear("Item-WolfFangs");
  AI& first = Statue("Enemy-Satyr", {0, 0, 1.6f});
  AI& second = Statue("Enemy-Satyr", {0, 0, 4.6f});
  AI& third = Tough(Statue("Enemy-Satyr", {0, 0, 7.6f}));
  AI& brute = Tough(Statue("Enemy-SatyrBrute", {1.2f, 0, 3}));
  // With 1 health left, the first falls to the blow and the second to its snare, so the chain runs
  // on to the third, who survives.
  first.Health()->SetValue(1);
  second.Health()->SetValue(1);
  int bite = 0;
  // The second has just 1 health to lose, so the bite must be read from the event and not from his
  // loss.
  second.Health()->DamageTaken.Add(&Hero(), [&](const DamageTakenEventArgs& hit) { bite = int(hit.Damage); });
  Strike(first, 10);
  ASSERT_TRUE(StepUntil([&] { return Lost(third) > 0; }, 0.5));
  EXPECT_FALSE(second.Health()->IsAlive());
  EXPECT_GT(bite, 0);
  EXPECT_EQ(Lost(third), bite);
  EXPECT_EQ(Lost(brute), 0) << "it is too big for a snare";
  EXPECT_TRUE(third.IsRooted());
  Step(1.1);
  EXPECT_FALSE(third.IsRooted());
}

TEST_F(PairsOfSwords, TheToothTakesBowsWithAnyBlowAndSwordsWithAHeavyOne) {
  Wear("Item-BoarsTooth");
  AI& archer = Tough(Statue("Enemy-SatyrArcher", {0, 0, 1.6f}));
  Step(0.5);
  Swing(LightAttack);
  ASSERT_TRUE(EnemyStand::IsStanding(&archer));
  // Either hand may be the one that loses the bow.
  EXPECT_TRUE(archer.Equipment()->RightArm().IsHidden() || archer.Equipment()->LeftArm().IsHidden());
  ASSERT_TRUE(StepUntil([&] { return !IsHeld(archer); }, 3.1));
  EXPECT_FALSE(archer.Equipment()->RightArm().IsHidden() || archer.Equipment()->LeftArm().IsHidden());
  Swing(LightAttack);
  EXPECT_FALSE(IsHeld(archer)) << "he holds it tight for a while";

  // Moves the archer out of the way, so the next blows meet the satyr alone.
  archer.Tf().SetPosition({0, 0, 20});
  AI& satyr = Tough(Statue("Enemy-Satyr", {0, 0, 1.6f}));
  Step(0.5);
  Swing(LightAttack);
  // A light blow was enough against the archer, but the satyr's sword stays in his hand until the
  // heavy one.
  EXPECT_FALSE(satyr.Equipment()->RightArm().IsHidden());
  Tap(HeavyAttack);
  EXPECT_TRUE(StepUntil([&] { return satyr.Equipment()->RightArm().IsHidden(); }, 2));
}

TEST_F(PairsOfSwords, TheSunWaitsUntilItsVictimHasGotUp) {
  Wear("Item-NoonBlade");
  AI& satyr = Tough(Statue("Enemy-Satyr", {0, 0, 1.6f}));
  Tap(HeavyAttack);
  ASSERT_TRUE(StepUntil([&] { return Lost(satyr) > 0; }, 2));
  // Knocks him down right after the blow, before the blindness sets in, so it has to wait.
  EnemyReactions::TryKnockDown(Hero(), &satyr);
  Step(4 * Frame);
  ASSERT_TRUE(satyr.IsKnockedDown());
  EXPECT_FALSE(EnemyBlindness::IsBlind(&satyr));
  ASSERT_TRUE(StepUntil([&] { return !satyr.IsKnockedDown(); }, 6));
  // The blindness follows within 0.2 s of his getting up and is over 3.1 s later.
  EXPECT_TRUE(StepUntil([&] { return EnemyBlindness::IsBlind(&satyr); }, 0.2));
  Step(3.1);
  EXPECT_FALSE(EnemyBlindness::IsBlind(&satyr));
}

TEST_F(PairsOfSwords, AnEclipseNeedsSomebodyToCoverAndEndsInACorona) {
  // Twelve away, the boss is too far to be covered when the hero is first exhausted.
  AI& boss = Crowned(Statue("Enemy-SatyrBrute", {0, 0, -12}));
  Wear("Item-NoonBlade");
  Wear("Item-MoonBlade");
  Hero().Exhaustion().Exhaust();
  Step(0.2);
  AI& satyr = Tough(Statue("Enemy-Satyr", {0, 0, 4}));
  // Both enemies are near now, but the exhaustion began without them, and their coming later must
  // not start an eclipse.
  boss.Tf().SetPosition({-3, 0, 0});
  Step(0.2);
  EXPECT_FALSE(IsHeld(satyr)) << "nobody was near when he lost his breath";
  Hero().Stamina().Restore();
  // An eclipse starts with the onset of exhaustion, so the hero has to recover before he can be
  // exhausted anew.
  ASSERT_TRUE(StepUntil([] { return !Hero().Exhaustion().IsExhausted(); }, 1));

  Hero().Exhaustion().Exhaust();
  ASSERT_TRUE(StepUntil([&] { return EnemyBlindness::IsBlind(&satyr); }, 0.2));
  EXPECT_FALSE(EnemyBlindness::IsBlind(&boss));
  // A boss keeps its sight and deals half damage instead.
  EXPECT_EQ(boss.OutgoingDamageScaler.Multiplier(), 0.5f);
  // Leaving the shadow gives the sight back at once, and he returns before the eclipse ends so
  // that the corona can reach him.
  satyr.Tf().SetPosition({0, 0, 9});
  Step(0.1);
  EXPECT_FALSE(EnemyBlindness::IsBlind(&satyr));
  satyr.Tf().SetPosition({0, 0, 4});
  Hero().Stamina().Restore();
  // The boss's full strength tells that the eclipse is over, so any blindness seen after this
  // comes from the corona.
  ASSERT_TRUE(StepUntil([&] { return boss.OutgoingDamageScaler.Multiplier() == 1; }, 1));
  EXPECT_TRUE(EnemyBlindness::IsBlind(&satyr)) << "by the corona";
  Step(2.1);
  EXPECT_FALSE(EnemyBlindness::IsBlind(&satyr));
}

TEST_F(PairsOfSwords, TheDewComesOnceFromEachHelplessness) {
  Wear("Item-MoonBlade");
  AI& satyr = Tough(Statue("Enemy-Satyr", {0, 0, 1.6f}));
  Hero().Health()->SetMaxValue(1000);
  // Sets 500 of 1000 health just before the swing, which leaves room to heal. The satyr hunts the
  // hero each time, so that helplessness can come just from the roots.
  auto healedByABlow = [&] {
    Hunt(satyr);
    Step(5.1);  // longer than the power's cooldown for each enemy
    Hero().Health()->SetValue(500);
    Swing(LightAttack);
    return Hero().Health()->Value() - 500;
  };
  EXPECT_EQ(healedByABlow(), 0) << "he can answer";
  satyr.RootHold().Activate("test");
  EXPECT_EQ(healedByABlow(), 40);
  EXPECT_EQ(healedByABlow(), 0) << "he is still held by the same roots";
  // Letting go and rooting him again makes a new helplessness, which pays 40 once more.
  satyr.RootHold().TryDeactivate("test");
  Step(0.2);
  satyr.RootHold().Activate("test");
  EXPECT_EQ(healedByABlow(), 40);
}

TEST_F(PairsOfSwords, NobodyStaysHeldWhenTheBladesArePutAway) {
  const struct {
    std::string_view Right, Left;
    // A plain function pointer, so the lambdas can't capture; the one that taps a button gets the
    // test as an argument.
    void (*SetOff)(PairsOfSwords& test, AI& enemy);
  } cases[] = {
      {"Item-Charybdis", "Item-Scylla", [](PairsOfSwords&, AI& enemy) { Hunt(enemy); }},
      {"Item-BoarsTooth", "Item-WolfFangs", [](PairsOfSwords& test, AI&) { test.Tap(HeavyAttack); }},
      {"Item-NoonBlade", "Item-MoonBlade", [](PairsOfSwords&, AI&) { Hero().Exhaustion().Exhaust(); }},
  };
  for (const auto& [right, left, setOff] : cases) {
    SCOPED_TRACE(right);
    Wear(right);
    Wear(left);
    AI& enemy = Tough(Statue("Enemy-Satyr", {0, 0, 1.6f}));
    Step(0.5);
    setOff(*this, enemy);
    // Without a hold to begin with, the check after the blades are dropped would prove nothing.
    ASSERT_TRUE(StepUntil([&] { return IsHeld(enemy); }, 2));
    DropWeapons();
    EXPECT_FALSE(IsHeld(enemy) || enemy.Equipment()->RightArm().IsHidden());
    enemy.Object().Destroy();
    StepUntilFree();
  }
}
}  // namespace
