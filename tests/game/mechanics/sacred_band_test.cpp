// The powers of the sacred band's shield and panoply.
#include "game/combat/damage/hit_tags.hpp"
#include "game/player/attack/kick_tags.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/defence/block_tags.hpp"
#include "tests/game/mechanics/power_test.hpp"

namespace {
// Feeds the hero blocked and unblocked hits by tag, without any real attack by an enemy, and
// watches the gates on the HUD counter. The power of the gates is registered directly, while the
// shield's ram is tested with the shield worn. Time matters throughout: hits of one enemy in the
// same moment count as one blow, so the helpers step between those that should count apart.
class SacredBand : public PowerTest {
 protected:
  // Long enough for the next block by the same enemy to count as a new one.
  static constexpr double GatePause = 0.3;

  static void Complete(std::string_view power) { Mechanics().Register(*Load<UniqueMechanic>(power)); }
  static void Suffer(AI& by, Tags tags = {}) {
    tags.Add(DamageType::Slash);
    Hero().Health()->TakeDamage(1, {&by.Object(), &by.Object()}, std::move(tags));
  }
  static void Block(AI& attacker, int times = 1) {
    for (int i = 0; i < times; ++i) {
      Suffer(attacker, {AttackBlockedEventTag{}});
      Step(GatePause);
    }
  }
  // Opens the counter window and attacks in the same frame, then returns the animation that this
  // has started.
  static std::string_view Counter() {
    Hero().Attacker().AllowCounterAttack();
    Hero().Attacker().Attack(WeaponData::AttackType::Light);
    return Playing();
  }
};

TEST_F(SacredBand, BlocksCloseTheGatesAndWoundsOpenThem) {
  Complete("SacredBand-SevenGates");
  AI& one = Statue("Enemy-Satyr", {0, 0, 2});
  AI& other = Statue("Enemy-Satyr", {0, 0, -2});
  EXPECT_EQ(Lit(), 0);

  Suffer(one, {AttackBlockedEventTag{}});
  Suffer(one, {AttackBlockedEventTag{}});
  EXPECT_EQ(Lit(), 1) << "one blow has several hits";
  Step(GatePause);
  Suffer(one, {ProjectileBlockedEventTag{}});
  Step(GatePause);
  Block(one, 5);
  ASSERT_EQ(Lit(), 7);

  Suffer(one, {TickDamageType::Dot});
  Suffer(one, {ThornsTag{}});
  Hero().Health()->TakeDamage(5, {&Hero().Object(), &Hero().Object()});
  EXPECT_EQ(Lit(), 7) << "none of these is a blow";
  // A wound opens two gates, and its second hit in the same moment opens none: 7 becomes 5.
  // Another enemy's hit counts at once and leaves 3. After a step each, two more wounds leave 1
  // and then 0, never less.
  Suffer(one);
  Suffer(one);
  EXPECT_EQ(Lit(), 5);
  Suffer(other);
  EXPECT_EQ(Lit(), 3);
  Step();
  Suffer(one);
  Step();
  Suffer(one);
  EXPECT_EQ(Lit(), 0);

  Block(one, 2);
  Hero().Health()->Kill();
  EXPECT_EQ(Lit(), 0);
}

TEST_F(SacredBand, BehindSevenClosedGatesThebesStands) {
  Complete("SacredBand-SevenGates");
  AI& near = Statue("Enemy-Satyr", {0, 0, 2});
  AI& rooted = Statue("Enemy-Satyr", {2, 0, 0});
  AI& far = Statue("Enemy-Satyr", {-5.5f, 0, 0});
  AI& ally = Ally({0, 0, -2});
  rooted.RootHold().Activate(&Hero());
  Block(near, 7);
  HealthBase& health = *Hero().Health();
  health.SetValue(50);
  std::vector<std::pair<AI*, Vec3>> unmoved;
  // One is rooted, one stands too far away at 5.5, and one is an ally, so the wave must pass over
  // all three.
  for (AI* one : {&rooted, &far, &ally}) unmoved.emplace_back(one, one->Tf().Position());

  // With seven gates closed, this block spends them all and heals a fifth of the maximum: 50 would
  // become 70 if that were 100.
  Suffer(near, {AttackBlockedEventTag{}, FixedDamageTag{}});
  EXPECT_EQ(health.Value(), 50 + RoundToInt(0.2f * float(health.MaxValue())));
  EXPECT_EQ(Lit(), 0);
  Step(0.25);
  const float halfWay = near.Tf().Position().Z;
  Step(0.5);
  EXPECT_GT(halfWay, 3.5f);
  EXPECT_GT(near.Tf().Position().Z, halfWay);
  EXPECT_LE(near.Tf().Position().Z, 7);
  for (const auto& [one, before] : unmoved) EXPECT_LT(Distance(one->Tf().Position(), before), 0.1f);
}

TEST_F(SacredBand, TheShieldRamsInACounterAttackOnly) {
  AI& enemy = Statue("Enemy-Satyr", {0.3f, 0, 1.6f});
  enemy.Health()->SetMaxValue(500);
  enemy.Health()->Restore();
  Wear("Item-Xiphos");
  Wear("Item-SacredBandShield");
  Tags hit;
  // Keeps the tags of the latest hit, from which the kick's direction is read.
  enemy.Health()->DamageTaken.Add(&Hero(), [&](const DamageTakenEventArgs& taken) { hit = taken.CustomData(); });

  EXPECT_EQ(Counter(), "shield_main_roll_attack_01_release 0");
  ASSERT_TRUE(StepUntil([&] { return Lost(enemy) > 0; }, 1));
  const KickAttackTag* kick = hit.Get<KickAttackTag>();
  ASSERT_TRUE(kick);
  EXPECT_GT(Dot(kick->Forward, Normalized(Flat(enemy.Tf().Position() - Position()))), 0.95f);
  Step(1);
  EXPECT_GT(enemy.Tf().Position().Z, 2.5f) << "he is thrown back";

  // The same attack without the counter window uses the sword.
  Hero().Attacker().Attack(WeaponData::AttackType::Light);
  EXPECT_EQ(Playing(), "Hero-Light-1");
  Step(2);
  Hero().Equipment().LeftArm().Equip(nullptr);
  RightHand().Equip(Give("Item-SacredBandShield"));
  Step(0.5);
  EXPECT_EQ(Counter(), "shield_main_roll_attack_01_release");
}
}  // namespace
