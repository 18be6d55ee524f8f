// The knives of the arena: dust, nets and hooks.
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/mechanics/statuses/enemy_blindness.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/defence/player_blocker.hpp"
#include "game/player/movement/player_mover.hpp"
#include "tests/game/mechanics/power_test.hpp"
#include "tests/game/support/fight_test.hpp"

namespace {
// Tests a pair of knives by what they do to enemies: a roll makes them lose the hero, a blow on
// his guard roots or weakens them, and a light double strike gets a tag that breaks shields. Rolls
// and blocks go through real input, while blows are dealt straight to the health of the one
// struck, so that their moment is exact. The hero gets 5000 health to outlast them.
class ArenaKnives : public PowerTest {
 protected:
  void SetUp() override {
    PowerTest::SetUp();
    Wear("Item-SandSica");
    Wear("Item-NetSica");
    Hero().Health()->SetMaxValue(5000);
    Hero().Health()->Restore();
  }
  static AI& Sturdy(std::string_view kind, Vec3 position) {
    AI& enemy = Statue(kind, position);
    enemy.Health()->SetMaxValue(2000);
    enemy.Health()->Restore();
    return enemy;
  }
  // Returns the damage after all modifiers. The base is 20 each time, so two results can be
  // compared to see whether an enemy has become more vulnerable.
  static int Strike(AI& enemy, Tags tags = {DamageType::Slash}) {
    SceneObject& knife = RightHand().Instance()->Object();
    return enemy.Health()->TakeDamage(20, {&knife, &Hero().Object()}, std::move(tags))->ModifiedDamage;
  }
  static void StrikeHero(AI& by) {
    Hero().Health()->TakeDamage(20, {&by.Object(), &by.Object()}, {DamageType::Strike});
  }
  // The stick is let go right after the tap, so that he doesn't walk on, and the helper returns
  // when he is free to act again.
  void Roll() {
    Push({0, 1});
    Tap(Dodge);
    Push({});
    Step(0.3);
    FightTest::StepUntilFree();
  }
};

TEST_F(ArenaKnives, EnemiesLoseHimInTheDustUntilHeStrikes) {
  AI &hunter = Sturdy("Enemy-Satyr", {0, 0, 12}), &other = Sturdy("Enemy-Satyr", {3, 0, 12});
  AI& boss = Sturdy("Enemy-Cyclops", {-6, 0, 14});
  for (AI* enemy : {&hunter, &other, &boss}) enemy->TargetFinder()->SetTarget(&Hero().Object());
  ASSERT_EQ(TargetOf(hunter), &Hero().Object());
  Roll();
  EXPECT_FALSE(TargetOf(hunter));
  EXPECT_FALSE(TargetOf(other));
  EXPECT_EQ(TargetOf(boss), &Hero().Object());

  // Damage over time doesn't give him away, but the plain strike after it does, and just to the
  // enemy it hits.
  Strike(hunter, {DamageType::Slash, TickDamageType::Dot});
  EXPECT_FALSE(TargetOf(hunter)) << "a wound that he bears already tells nothing";
  Strike(hunter);
  hunter.TargetFinder()->SetTarget(&Hero().Object());
  // The target was set by hand; that it is still there after 0.3 s shows that the dust doesn't
  // take it away again.
  Step(0.3);
  EXPECT_EQ(TargetOf(hunter), &Hero().Object());
  EXPECT_FALSE(TargetOf(other));

  Step(6);
  EXPECT_FALSE(EnemyBlindness::IsBlind(&other)) << "the dust has settled";
  other.TargetFinder()->SetTarget(&Hero().Object());
  EXPECT_EQ(TargetOf(other), &Hero().Object());
}

// A guard held for a second counts as late: the blow still hurts, and the net roots the attacker
// and the satyr 3 beside him, but not the one 6 away. A guard raised 0.1 s before the blow takes
// all the damage, and its attacker isn't rooted but suffers 1.3 times the damage for about three
// seconds.
TEST_F(ArenaKnives, TheNetHoldsWhoeverStrikesHisGuardAndAllBesideHim) {
  AI &attacker = Sturdy("Enemy-Satyr", {0, 0, 2}), &beside = Sturdy("Enemy-Satyr", {3, 0, 2});
  AI& far = Sturdy("Enemy-Satyr", {6, 0, 2});
  Hold(Block);
  Step(1);
  const int unhurt = Hero().Health()->Value();
  StrikeHero(attacker);
  EXPECT_LT(Hero().Health()->Value(), unhurt) << "the guard was up long before";
  EXPECT_TRUE(attacker.IsRooted());
  EXPECT_TRUE(beside.IsRooted());
  EXPECT_FALSE(far.IsRooted());
  Step(10.1);
  EXPECT_FALSE(attacker.IsRooted());
  StrikeHero(attacker);
  EXPECT_FALSE(attacker.IsRooted()) << "he has just got out of one";
  Release(Block);
  Step(10.1);

  AI& brute = Sturdy("Enemy-SatyrBrute", {0, 0, 2.5f});
  // Measured before the guard goes up, as the later strikes are compared with it.
  const int plain = Strike(brute);
  Step();
  Hero().Stamina().SetValue(0);
  Hold(Block);
  Step(0.1);
  const int before = Hero().Health()->Value();
  StrikeHero(brute);
  EXPECT_EQ(Hero().Health()->Value(), before) << "the guard went up just in time, though he was out of breath";
  EXPECT_FALSE(brute.IsRooted());
  EXPECT_EQ(Strike(brute), RoundToInt(1.3f * float(plain)));
  Step(3.1);
  EXPECT_EQ(Strike(brute), plain);
}

TEST_F(ArenaKnives, PutAwayTheyHoldNobody) {
  AI& enemy = Sturdy("Enemy-Satyr", {0, 0, 9});
  enemy.TargetFinder()->SetTarget(&Hero().Object());
  Roll();
  Hold(Block);
  Step(0.5);
  StrikeHero(enemy);
  ASSERT_TRUE(enemy.IsRooted() && !TargetOf(enemy));
  RightHand().Equip(nullptr);
  Hero().Equipment().LeftArm().Equip(nullptr);
  Step();
  EXPECT_FALSE(enemy.IsRooted());
  // The test doesn't set the target again; it comes back by itself once the knives are gone.
  EXPECT_EQ(TargetOf(enemy), &Hero().Object()) << "he stands there for all to see";
}

TEST_F(ArenaKnives, OnlyLightBlowsWithBothHookAShieldAside) {
  using Kind = PlayerAttackKind;
  // No swing is needed: the event is raised with a start made by hand, whose extra tags the
  // listeners fill in. They must therefore be read after Raise.
  const auto breaks = [](Kind kind, bool isDouble) {
    const auto start = Make<PlayerAttackStart>(&Hero(), PlayerAttackStart::Choice{.Kind = kind});
    start->IsDoubleStrike = isDouble;
    Hero().Attacker().AttackPlayed.Raise(*start);
    return AnimationTags{.Tags = start->ExtraTags}.Has(AnimationTags::Tag::ShieldBreak);
  };
  for (const Kind kind : {Kind::Combo, Kind::Sprint, Kind::Roll, Kind::StepBack}) EXPECT_TRUE(breaks(kind, true));
  for (const Kind kind : {Kind::Heavy, Kind::Counter}) EXPECT_FALSE(breaks(kind, true));
  EXPECT_FALSE(breaks(Kind::Combo, false));
  RightHand().Equip(nullptr);
  Step(0.2);
  EXPECT_FALSE(breaks(Kind::Combo, true)) << "one knife hooks nothing";
}
}  // namespace
