// The flock's pair of blades: the feathers that stick in enemies, and blows that strike several of them.
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/mechanics/powers/flock/flock_feather.hpp"
#include "game/mechanics/powers/flock/stick_bones.hpp"
#include "game/mechanics/powers/flock/the_flock.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "tests/allocations.hpp"
#include "tests/game/mechanics/power_test.hpp"

namespace {
class Flock : public PowerTest {
 protected:
  // The 5000 health let a brute take many blows of 100; Restore fills it up after the maximum was
  // raised.
  static AI& Brute(Vec3 position) {
    AI& enemy = Statue("Enemy-SatyrBrute", position);
    enemy.Health()->SetMaxValue(5000);
    enemy.Health()->Restore();
    return enemy;
  }
  // Waits until the last attack is over, as a tap during it might not start a new one, and returns
  // only when the new attack plays. A failed assertion here leaves this helper, not the test that
  // called it.
  void Begin(ControlId attack) {
    StepUntil([] { return Playing().starts_with("Movement"); }, 5);
    Hero().Stamina().Restore();
    Tap(attack);
    ASSERT_TRUE(StepUntil([] { return !Playing().starts_with("Movement"); }, 1));
  }
  // Hits the enemy with that hand's blade, as its edge would in the attack that plays.
  static void Strike(PlayerEquipmentSlot& hand, AI& enemy, int damage = 100) {
    const auto blade = hand.Instance().As<MeleeWeapon>();
    enemy.Health()->TakeDamage(damage, {&blade->Object(), &Hero().Object()},
                               {DamageType::Slash, FixedDamageTag{damage}});
    // The blow is also reported to those who listen to the attacker, with the damage already
    // dealt.
    Weapon::HitArgs hit;
    hit.Weapon = blade;
    hit.Health = enemy.Health();
    hit.Damaged = true;
    Hero().Attacker().OnHit.Raise(hit);
  }
  static int FeathersIn(const AI& enemy) { return int(enemy.FindAllBelow<FlockFeather>().size()); }
  static int AllFeathers() { return int(Scenes::FindAll<FlockFeather>().size()); }

  void SetUp() override {
    PowerTest::SetUp();
    _power = Assets::Load<UM_FlockFeathers_TheFlock>("Flock-TheFlock").Result();
  }
  Ptr<UM_FlockFeathers_TheFlock> _power;
};

TEST_F(Flock, SendsFeathersToOthersUntilTheyAreFullAndTearsAllOut) {
  Wield(*_power);
  AI& struck = Brute({0, 0, 30});  // out of the blade's reach: the test strikes by itself
  AI& near = Brute({5, 0, 30});
  AI& far = Brute({0, 0, 39});
  // Each attack strikes twice but sends only one feather. With room for 6 there are 8 attacks: 6
  // feathers fly to the near brute and 2 stay in the struck one.
  for (int i = 0; i < _power->MaxFeathers + 2; ++i) {
    Begin(LightAttack);
    Strike(RightHand(), struck);
    Strike(RightHand(), struck);
    Step(0.5);
  }
  EXPECT_EQ(FeathersIn(near), _power->MaxFeathers) << "one for each attack, while there is room";
  EXPECT_EQ(FeathersIn(struck), 2) << "the rest stay where they struck";
  EXPECT_EQ(FeathersIn(far), 0);
  EXPECT_GT(Lost(near), 0);

  const Ref<PairWeaponTracker> flock = Tracker(*_power);
  const long allocations = Allocations();
  // Runs the tracker's work for one frame by hand, so that nothing else in the game adds to the
  // count.
  flock->OnFrame();
  flock->OnLateFrame();
  EXPECT_EQ(Allocations(), allocations) << "in a steady frame";

  // Brings this brute within reach of the heavy attack, while the struck one stays at 30 and keeps
  // his feathers.
  near.Tf().SetPosition({0, 0, 7});
  const int before = Lost(near);
  Begin(HeavyAttack);
  Strike(RightHand(), struck);
  Step(0.2);
  EXPECT_GT(Lost(near), before);
  EXPECT_EQ(FeathersIn(near), 0);
  EXPECT_EQ(FeathersIn(struck), 2) << "he stands too far away";
}

TEST_F(Flock, FeathersInTheAirKeepTheirPlaceAndAllFallOutTogether) {
  Wield(*_power);
  AI& first = Brute({0, 0, 30});
  AI& second = Brute({1, 0, 30});
  AI& target = Brute({0, 0, 35});
  // With a radius of 5.5 the target, at 35, is within reach of both brutes once they stand at 30
  // and 40, while they are too far from each other.
  Configure(*_power, R"({"maxFeathers": 1, "throwRadius": 5.5})");
  Begin(LightAttack);
  first.Tf().SetPosition({0, 0, 30});
  second.Tf().SetPosition({0, 0, 40});
  // The first feather is still in the air when the second brute is struck. It already holds the
  // target's only place, so the second feather has to stay where it struck.
  Strike(RightHand(), first);
  Strike(RightHand(), second);
  Step(0.5);
  EXPECT_EQ(FeathersIn(target), 1);
  EXPECT_EQ(FeathersIn(second), 1) << "there was no room left for his";
  // Both feathers fall out together, then drop and lie for a while before they are gone.
  Step(_power->FeatherLifetime + 0.1);
  EXPECT_EQ(FeathersIn(target) + FeathersIn(second), 0);
  Step(_power->FallTime + _power->LieTime + 1);
  EXPECT_EQ(AllFeathers(), 0);
  // Puts the values back, since the power is a loaded asset that other tests may use too.
  Configure(*_power, R"({"maxFeathers": 6, "throwRadius": 8})");
}

TEST_F(Flock, FeathersOutliveNeitherTheirEnemyNorThePair) {
  Wield(*_power);
  AI& enemy = Brute({0, 0, 30});
  // Stands 20 away, so no feather flies across and each brute keeps one from each of the two
  // attacks.
  AI& other = Brute({20, 0, 30});
  for (int i = 0; i < 2; ++i) {
    Begin(LightAttack);
    Strike(RightHand(), enemy);
    Strike(RightHand(), other);
    Step(0.3);
  }
  ASSERT_EQ(FeathersIn(enemy), 2);
  ASSERT_EQ(FeathersIn(other), 2);
  enemy.Health()->Kill();
  Step(0.1);
  EXPECT_EQ(FeathersIn(enemy), 0) << "they drop from the dead";
  // Unlike the kill above, this removes the enemy itself. The four seconds after it leave time for
  // feathers on the ground to vanish.
  other.Object().Destroy();
  Step(0.1);
  Step(4);
  EXPECT_EQ(AllFeathers(), 0);
  RightHand().Equip(nullptr);
  Step(0.2);
  EXPECT_TRUE(Scenes::FindAll<FlockFeather>(true).empty());
}

TEST_F(Flock, TalonsStrikeAllHarderOnceASecondIsStruck) {
  Wield(*Assets::Load<UniqueMechanic>("Flock-TalonsAllAround").Result());
  AI& first = Brute({0, 0, 30});
  AI& second = Brute({3, 0, 30});
  auto strike = [](AI& enemy) {
    SceneObject& blade = RightHand().Instance()->Object();
    // The blow can't be blocked, so a guard doesn't distort the comparison of damage.
    return enemy.Health()->TakeDamage(100, {&blade, &Hero().Object()}, {DamageType::Slash, UnblockableTag{}});
  };
  Begin(LightAttack);
  const int alone = strike(first)->ModifiedDamage;
  Step();
  // If a single blow deals 100, the second victim takes 200 at once and the first gets the missing
  // 100 a moment later, which makes 200 for both.
  const int together = strike(second)->ModifiedDamage;
  EXPECT_NEAR(together, 2 * alone, 2);
  Step(0.1);
  EXPECT_NEAR(Lost(first), 2 * alone, 2) << "what he missed follows";
  EXPECT_NEAR(strike(first)->ModifiedDamage, together, 1);
  Begin(LightAttack);
  EXPECT_EQ(strike(second)->ModifiedDamage, alone) << "a new attack counts anew";
}

TEST_F(Flock, AHeavyBlowRunsOnBehindItsVictim) {
  Wield(*Assets::Load<UniqueMechanic>("Flock-FeatherThrough").Result());
  AI& struck = Brute({0, 0, 1.6f});
  // Stands behind the victim and slightly to the side. The next two are too far aside and too far
  // back, so they mark the limits of the heavy blow.
  AI& behind = Brute({0.5f, 0, 4.5f});
  AI& beside = Brute({4, 0, 3});
  AI& beyond = Brute({0, 0, 8});
  const Ref<SceneObject> pot = &Spawn("Pot", {-0.9f, 0, 4});
  Begin(LightAttack);
  Step(1);
  EXPECT_EQ(Lost(behind), 0);
  Begin(HeavyAttack);
  ASSERT_TRUE(StepUntil([&] { return Lost(behind) > 0; }, 2));
  const int once = Lost(behind);
  // Half a second more shows that the blow running on strikes him only once.
  Step(0.5);
  EXPECT_EQ(Lost(behind), once);
  EXPECT_GT(Lost(struck), 0);
  EXPECT_EQ(Lost(beside) + Lost(beyond), 0);
  EXPECT_FALSE(pot) << "it breaks things too";
}
}  // namespace
