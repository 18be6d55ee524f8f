// What armour of linen and scales does against blows.
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/combat/over_time/elemental_dot.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/player/defence/block_tags.hpp"
#include "game/player/stats/player_stats.hpp"
#include "tests/game/mechanics/power_test.hpp"

namespace {
class LinenArmour : public PowerTest {
 protected:
  struct HeavyStrike : Shared, IHeavyStrike {};

  void SetUp() override {
    PowerTest::SetUp();
    _foe = &Create("foe");
    _foe->Tf().SetPosition({0, 0, 2});
  }
  // Returns the damage that powers leave of a blow, before armour and resists.
  int Taken(int damage, Tags tags = {DamageType::Slash}, Ref<SceneObject> by = nullptr) {
    DamageValidationEventArgs hit;
    hit.ModifiedDamage = damage;
    hit.CustomData = std::move(tags);
    hit.Damager = hit.Owner = by ? by : _foe;
    Hero().Stats().DamageTakenValidation.Raise(hit);
    return hit.ModifiedDamage;
  }
  void Strike(Tags tags = {DamageType::Strike}, int damage = 5) {
    Hero().Health()->TakeDamage(damage, {_foe, _foe}, std::move(tags));
  }
  // Returns the stamina that a dodge costs the hero, without what regenerates meanwhile.
  int Dodged() {
    Stamina& breath = Hero().Stamina();
    breath.Restore();
    int spent = 0;
    const auto watch =
        breath.DamageTaken.Subscribe(&breath, [&](const DamageTakenEventArgs& cost) { spent += int(cost.Damage); });
    Tap(Dodge);
    Step(2 * Frame);
    EXPECT_TRUE(StepUntil([] { return Playing().starts_with("Movement"); }, 5));
    return spent;
  }
  Ref<SceneObject> _foe;
};

TEST_F(LinenArmour, OnlyHeavyBlowsTearALayer) {
  Wear("Item-Linothorax");
  Hero().Health()->SetMaxValue(200);
  SceneObject& arrow = Create("arrow");
  arrow.Add<Projectile>();
  EXPECT_EQ(Taken(23), 23);
  EXPECT_EQ(Taken(100, {AttackBlockedEventTag{}}), 100);
  EXPECT_EQ(Taken(100, {TickDamageType::Dot}), 100);
  EXPECT_EQ(Taken(100, {ThornsTag{}}), 100);
  EXPECT_EQ(Taken(100, {FatalAttackTag{}}), 100);
  EXPECT_EQ(Taken(100, {DamageType::Slash}, &arrow), 100);
  EXPECT_EQ(Taken(100, {DamageType::Slash}, &Hero().Object()), 100);
  EXPECT_EQ(Lit(), 3);

  EXPECT_EQ(Taken(24), 17);
  EXPECT_EQ(Taken(10), 7) << "another hit of the same swing";
  EXPECT_EQ(Lit(), 2);
  for (const int left : {1, 0}) {
    Step();
    EXPECT_EQ(Taken(100), 70);
    EXPECT_EQ(Lit(), left);
  }
  EXPECT_EQ(Taken(100), 70) << "the swing that tore the last one";
  Step();
  EXPECT_EQ(Taken(100), 100);
}

TEST_F(LinenArmour, LayersMendOneAfterAnother) {
  Wear("Item-Linothorax");
  Taken(100);
  Step(5);
  Taken(100);
  EXPECT_EQ(Lit(), 1);
  Step(6.9);
  EXPECT_EQ(Lit(), 1);
  Step(0.2);
  EXPECT_EQ(Lit(), 2) << "counted from the first tear";
  Step(11.8);
  EXPECT_EQ(Lit(), 2);
  Step(0.2);
  EXPECT_EQ(Lit(), 3);

  Taken(100);
  Hero().Health()->Kill();
  EXPECT_EQ(Lit(), 3);
}

TEST_F(LinenArmour, AScaleTakesOneFallAndRests) {
  Wear("Item-ScaledLinothorax");
  const Tags heavy{DamageType::Strike, Make<HeavyStrike>()};
  Strike(heavy);
  EXPECT_EQ(Playing(), "Armed-GetHit-F1");
  EXPECT_EQ(Lit(), 0);
  Step(2);
  Strike(heavy);
  EXPECT_EQ(Playing(), "Armed-Knockdown");
}

TEST_F(LinenArmour, WhoWasHitSlipsAwayOnceForNothing) {
  Wear("Item-ScaleStraps");
  Strike({DamageType::Strike, AttackBlockedEventTag{}});
  Strike({DamageType::Strike, TickDamageType::Dot});
  const int price = Dodged();
  ASSERT_GT(price, 0);

  Strike();
  EXPECT_EQ(Dodged(), 0);
  EXPECT_EQ(Dodged(), price);
  Strike();
  Step(2.1);
  EXPECT_EQ(Dodged(), price) << "too late";

  MechanicScaler& roll = Hero().Stats().StaminaPriceScaler(StaminaAction::Roll);
  Strike();
  EXPECT_EQ(roll.Count(), 1);
  for (ADot* element : {&Hero().Implementation(IWet{}), &Hero().Implementation(IFreezable{})}) {
    static_cast<ElementalDotBase*>(element)->ElementalHpBase()->SetValue(0);  // so that the status starts at once
    element->TryStart(0, 1, 1);
  }
  Step(2 * Frame);
  ASSERT_TRUE(Hero().IsFrozenOrPetrified());
  EXPECT_EQ(roll.Count(), 0) << "he can't dodge now";
  Strike({DamageType::Strike}, 10);  // which breaks the ice
  Step(2 * Frame);
  ASSERT_FALSE(Hero().IsFrozenOrPetrified());
  EXPECT_EQ(roll.Count(), 1);
}
}  // namespace
