/*
 * Tests weapons from their data up to the blow: damage figures, tooltips, melee swings, the
 * shield, the bow, the staff and the line of fire, and at the end some plane and sphere geometry.
 * Most tests configure an item's data first, then arm a character with it, start an attack and
 * move or step the world, and finally read health, hits or the state of colliders. The later ones
 * do it through a hero who wears the items, so that equipment and animation take part. Whetstone
 * is a mechanic made for these tests, with known bonuses that a weapon or a ring can carry.
 */
#include "engine/physics/rigid_body.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/ranged/line_of_fire.hpp"
#include "game/combat/weapons/ranged/weapon_bow.hpp"
#include "game/combat/weapons/shield.hpp"
#include "game/core/math_utils.hpp"
#include "game/items/views/item_data_as_inventory_item.hpp"
#include "game/mechanics/unique_mechanic.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "tests/game/combat/combat_test.hpp"
#include "tests/game/support/hero_test.hpp"

namespace {
using Weapons = CombatTest;
using enum WeaponData::AttackType;
using Pairs = std::vector<DamagePair>;

struct Whetstone : UniqueMechanic {
  void CollectModifications(Ref<IInventoryItem>, ModificationList& all) const override {
    // A quarter more physical damage, plus three additions. Slash comes twice on purpose, since
    // the tests tell an addition that joins an existing entry from one that keeps its own.
    all.Add<DamageModification>(Modification::Percent(0.25f)).DamageType = DamageType::Physical;
    for (DamagePair more : {DamagePair{DamageType::Slash, 2}, {DamageType::Slash, 3}, {DamageType::Burn, 4, 2}})
      all.Add<AdditionalDamageModification>().DamagePair = more;
  }
};

void Swing(MeleeWeapon& blade, WeaponData::AttackType type = Light, Weapon::HitHandler onHit = nullptr) {
  blade.StartAttack(1, type, onHit, Layers::Mask({"enemy-controller"}), Layers::Mask({"Default"}), {});
}
// Takes the blade out of the hand, so that no animation moves it, and gives physics two frames to
// notice what it meets at the new place.
void Touch(MeleeWeapon& blade, Vec3 place) {
  blade.Tf().SetParent(nullptr);
  blade.Tf().SetPose(place + Vec3{0, 1, -0.5f}, {});
  GameTest::Step(2 * GameTest::Frame);
}
}  // namespace

TEST_F(Weapons, DamageIsModifiedAddedScaledAndWornInThatOrder) {
  const auto whetstone = Assets::Create<Whetstone>("whetstone");
  WeaponData& data = Configure(*Load<WeaponData>("Item-Xiphos"), R"({"uniqueMechanics": ["whetstone"],
    "baseDamage": [{"type": "Slash", "value": 10}], "damageScalers": [{"type": "Slash", "value": 1.5}]})",
                               {{"whetstone", whetstone.Get()}});
  const auto item = Make<ItemDataAsInventoryItem>(&data);
  const DamageType slash = DamageType::Slash, burn = DamageType::Burn;
  EXPECT_EQ(data.CalculateModifiedDamage(nullptr), (Pairs{{slash, 10}}));
  // 10 and a quarter make 12.5, times 1.5 makes 18.75, and 18 remains as a whole number.
  EXPECT_EQ(data.CalculateOnlyBaseModifiedDamage(item), (Pairs{{slash, 18}}));
  // The first addition joins the base before the scaler: 12.5 + 2 = 14.5, times 1.5 is 21.75, so
  // 21. The second slash keeps its own entry and isn't scaled, and neither is the burn.
  EXPECT_EQ(data.CalculateModifiedDamage(item), (Pairs{{slash, 21}, {slash, 3}, {burn, 4, 2}}));
  *item->Durability() = 0.2f;
  // Wear comes last and lowers the slash entries only, from 21 to 15 and from 3 to 2, far less
  // than the lost 80 percent of durability. The burn stays at 4.
  EXPECT_EQ(data.GetDamageReducedByDurability(item), (Pairs{{slash, 15}, {slash, 2}, {burn, 4, 2}}));

  Configure(data, R"({"baseDamage": [{"type": "Burn", "value": 14}]})");
  EXPECT_EQ(data.CalculateModifiedDamage(item)[0], (DamagePair{burn, 4, 2})) << "what fills a pool doesn't burn on";
}

TEST_F(Weapons, TooltipsShowTheirNumbers) {
  auto tooltip = [](WeaponData& data) {
    const auto item = Make<ItemDataAsInventoryItem>(&data);
    data.InitializeBaseModifiers(*item, nullptr);
    std::string text;
    for (const auto& line : data.GetLocalizedStats(*item)) text += line.LocalizedString.Resolve() + "\n";
    return text;
  };
  const std::string sword =
      tooltip(Configure(*Load<WeaponData>("Item-Xiphos"), R"({"manaPrice": 3, "manaRegenerationPerSecond": 0.25,
    "baseDamage": [{"type": "Slash", "value": 31}, {"type": "Burn", "value": 4, "duration": 3}, {"type": "Stun", "value": 9, "duration": 2}]})"));
  // The burn does 4 a second for 3 seconds, which is 12, and with the slash of 31 that makes 43.
  // The stun of 9 isn't part of the sum.
  for (auto part : {"43", "+0.25", "12 over 3 s", "9, for 2 s"}) EXPECT_TRUE(sword.contains(part)) << sword;
  const std::string shield =
      tooltip(Configure(*Load<WeaponData>("Item-WickerShield"),
                        R"({"baseArmour": [{"type": "Slash", "value": 10}, {"type": "Pierce", "value": 5}]})"));
  // The mean of 10 and 5 is 7.5, shown as 8.
  for (auto part : {"+8", "+10", "100%"}) EXPECT_TRUE(shield.contains(part)) << shield;
}

TEST_F(Weapons, AllChainsOfMovesShareOnePosition) {
  auto& blade = Arm<MeleeWeapon>(Man(), "Item-Xiphos");
  const Name light[] = {"a", "b", "c"}, heavy[] = {"X", "Y"};
  std::string played;
  for (int i = 0; i < 6; ++i) played += blade.GetNextAnimation(light).Text();
  // After the second "c" the next index is 3. It would wrap to 0 in the chain of three, but in the
  // chain of two it wraps to 1, hence "Y". Only the reset brings back "X".
  played += blade.GetNextAnimation(heavy).Text();
  blade.ResetAnimation();
  played += blade.GetNextAnimation(heavy).Text();
  EXPECT_EQ(played, "abcabcYX");
  // An empty chain gives an empty name and logs one error, which the next line takes.
  EXPECT_FALSE(blade.GetNextAnimation({}));
  EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(Weapons, ABladeHurtsEachOnceWhileItSwings) {
  for (bool several : {true, false}) {
    Scenes::Create("Yard", true);
    Configure(
        *Load<WeaponData>("Item-Xiphos"),
        fmt::format(R"({{"baseDamage": [{{"type": "Slash", "value": 10}}], "canDealMultipleDamage": {}}})", several));
    auto& blade = Arm<MeleeWeapon>(Man(), "Item-Xiphos");
    CharacterBase &first = Man({3, 0, 0}), &second = Man({6, 0, 0});
    Wall({9, 1, 0}, Vec3::One);
    // Without a swing the touch does no harm. The blade is then moved away, so that the swing
    // doesn't begin in contact with the first man.
    Touch(blade, {3, 0, 0});
    Touch(blade, {0, 0, 5});
    EXPECT_EQ(first.Health()->Value(), 100);

    std::string heard;
    Swing(blade, Heavy, {&first, [&](const Weapon::HitArgs& hit) { heard += hit.HitEnv() ? "wall " : "man "; }});
    blade.SetAttackModifiers(2);
    for (float x : {3.f, 6.f, 9.f}) Touch(blade, {x, 0, 0});
    Step(0.3);
    // The swing still goes on, but it has already hit this man, so his health stays at 70.
    Touch(blade, {3, 0, 0});
    EXPECT_EQ(first.Health()->Value(), 70);
    EXPECT_EQ(second.Health()->Value(), several ? 70 : 100);
    // A blade for a single target is spent after the first man: it reaches neither the second nor
    // the wall, and the handler hears nothing more.
    EXPECT_EQ(heard, several ? "man man wall " : "man ");
  }
}

TEST_F(Weapons, ABladeThatPassesADeadLimbHardlySpinsIt) {
  CharacterBase& dead = Man({}, 100, "Human-Figure");
  Configure(dead, R"({"ragdollRoot": "Hips", "bodies": ["Hips", "Chest", "Head", "LeftLowerArm", "RightLowerArm"]})");
  Step();
  auto& blade = Arm<MeleeWeapon>(Man({0, 0, -5}), "Item-Xiphos");
  blade.Tf().SetParent(nullptr);
  Swing(blade);
  // The blade moves 0.4 along Z in each frame, which gives it a speed for the impulse below.
  for (float z : {-1.f, -0.6f, -0.2f, 0.2f}) {
    blade.Tf().SetPose({1.2f, 1, z}, {});
    Step(Frame);
  }
  dead.ActivateRagdoll();
  // The ragdoll comes first, then the blade's impulse. The velocities are read without a step in
  // between, so they show the impulse itself: enough to push a limb, but not to whirl it round.
  blade.ApplyImpulseTo(*dead.Health());
  float fastest = 0, push = 0;
  for (auto limb : dead.Bodies()) {
    fastest = std::max(fastest, Length(limb->AngularVelocity()));
    push = std::max(push, Length(limb->Velocity()));
  }
  EXPECT_GT(push, 1);
  EXPECT_LT(fastest, 40);
}

TEST_F(Weapons, AQueryOfASingleTargetWeaponStrikesTheNearestOnly) {
  Configure(*Load<WeaponData>("Item-Xiphos"), R"({"canDealMultipleDamage": false})");
  auto& blade = Arm<MeleeWeapon>(Man(), "Item-Xiphos");
  CharacterBase &far = Man({0, 0, 4}), &near = Man({0, 0, 2});
  // The far one stands first in the list, so taking the first entry instead of the nearest would
  // fail.
  const Ref<Collider> both[] = {far.Find<Collider>(), near.Find<Collider>()};
  Swing(blade);
  EXPECT_TRUE(blade.HitColliders(both, Light));
  // The same swing has already had its one hit.
  EXPECT_FALSE(blade.HitColliders(both, Light));
  EXPECT_TRUE(blade.HasHit(near.Health()) && near.Health()->Value() < 100 && far.Health()->Value() == 100);
}

TEST_F(Weapons, AShieldIsSolidButForItsBash) {
  auto& shield = Arm<Shield>(Man(), "Item-WickerShield", HumanBone::LeftHand);
  const Collider& face = *shield.Find<ShieldCollider>()->Collider();
  // The collider leaves out the layer of the foes while it is solid. A bash makes it a trigger
  // that takes them in, and both settings must return when the attack stops.
  auto meetsFoes = [&] { return !face.ExcludeLayers().Has(Layers::Index("enemy-controller")); };
  EXPECT_FALSE(face.IsTrigger() || meetsFoes());
  Swing(shield);
  EXPECT_TRUE(face.IsTrigger() && meetsFoes());
  shield.StopAttack();
  EXPECT_FALSE(face.IsTrigger() || meetsFoes());
}

TEST_F(Weapons, ABowLoosesTheArrowThatItHasDrawn) {
  CharacterBase &archer = Man(), &target = Man({0, 0, 10});
  auto& bow = Arm<WeaponBow>(archer, "Item-HuntingBow", HumanBone::LeftHand);
  bow.Draw();
  // Kept before the shot, because the bow has no nocked arrow afterwards and the test compares
  // this one with the damager.
  const Ref<Projectile> arrow = bow.NockedProjectile();
  archer.Animator()->Play("Overdraw");
  Step(0.5);
  EXPECT_GT(arrow->Tf().Forward().Z, 0.8f) << "it points where he aims";
  EXPECT_GT(Distance(bow.SpawnPoint()->Position(), bow.Tf().Position()), 0.6f) << "the string is drawn";

  Ref<IDamager> damager;
  bow.Hits.Add(&bow, [&](const Weapon::HitArgs& hit) { damager = hit.Damager; });
  bow.Shoot(target.Tf().Position() + Vec3::Up);
  Step(0.5);
  EXPECT_TRUE(!bow.IsNocked() && damager.Get() == arrow.Get());
  // The damage is exactly the bow's first base entry, so the arrow adds none of its own.
  EXPECT_EQ(100 - target.Health()->Value(), bow.Data()->BaseDamage()[0].Value);
}

TEST_F(Weapons, AStaffShootsItsFirstElement) {
  // Strike isn't an element, so the staff passes over it. Freeze stands before Fire and decides
  // the projectile.
  Configure(*Load<WeaponData>("Item-Xiphos"), R"({"baseDamage": [{"type": "Strike", "value": 1},
    {"type": "Freeze", "value": 1}, {"type": "Fire", "value": 1}]})");
  auto& staff = Create("staff").Add<RangedWeapon_Staff>();
  staff.Initialize(Load<WeaponData>("Item-Xiphos"), Man().Object(), nullptr);
  Step();
  EXPECT_EQ(staff.ProjectileTemplate(), Load<Template>("IceBall")->Get<Projectile>());
}

TEST_F(Weapons, OnlyALivingFellowBeforeTheTargetBlocksTheLineOfFire) {
  CharacterBase &archer = Man(), &fellow = Man({0.5f, 0, 4}), &target = Man({0, 0, 8});
  // He stands just behind the target and must not count, or the line would still be blocked once
  // the fellow is dead. The fellow is half a unit beside the line, so it is the radius that makes
  // him block it.
  Man({0, 0, 8.9f});
  auto blocked = [&] {
    return LineOfFire::IsBlocked(Vec3::Up, &target.Tf(), LineOfFire::Radius(nullptr),
                                 Layers::Mask({"enemy-controller"}), &archer.Tf());
  };
  EXPECT_TRUE(blocked());
  fellow.Health()->Kill();
  EXPECT_FALSE(blocked());
  EXPECT_TRUE(LineOfFire::FriendlyFire(Faction::Monsters) && !LineOfFire::FriendlyFire(Faction::Humans));
}

using HerosWeapons = HeroTest;
TEST_F(HerosWeapons, TheStringFollowsHisFingersAndTheNearAreHitAtOnce) {
  Wear("Item-HuntingBow");
  WeaponBow& bow = *Hero().Equipment().ActiveLeftArmSlot()->Instance().As<WeaponBow>();
  Health& dummy = Dummy({0, 0, 1.5f});
  Step(1.5);
  Tap(LightAttack);
  ASSERT_TRUE(StepUntil([&] { return Hero().Animator()->Animator().Float("draw") > 0.8f; }, 3));
  // With the string mostly drawn, the point where the arrow starts has to sit at the fingers.
  EXPECT_LT(Distance(bow.SpawnPoint()->Position(), bow.Fingers()), 0.01f);
  const Ref<Projectile> arrow = bow.NockedProjectile();
  ASSERT_TRUE(StepUntil([&] { return !bow.IsNocked(); }, 3));
  // The dummy is so near that the arrow lands in the moment of its release, without any flight.
  EXPECT_TRUE(arrow->HasLanded() && arrow->FlightTime() == 0);
  EXPECT_LT(dummy.Value(), dummy.MaxValue());
  EXPECT_LT(bow.Item()->Durability()->Value(), 1);
}

TEST_F(HerosWeapons, ABowThatHePutsAwayKeepsNoArrow) {
  Wear("Item-HuntingBow");
  const Ref<WeaponBow> bow = Hero().Equipment().ActiveLeftArmSlot()->Instance().As<WeaponBow>();
  bow->Draw();
  Step(0.1);
  EXPECT_TRUE(bow->IsNocked());
  Wear("Item-Xiphos");
  Step(0.1);
  // The bow itself must outlive the change of weapon; only its arrow goes.
  EXPECT_TRUE(bow && !bow->IsNocked());
}

TEST_F(HerosWeapons, ARingAddsItsDamageToWhatHeHolds) {
  const auto whetstone = Assets::Create<Whetstone>("whetstone");
  Configure(*Load<EquipmentData>("Item-CopperRing"), R"({"uniqueMechanics": ["whetstone"]})",
            {{"whetstone", whetstone.Get()}});
  Wear("Item-Xiphos");
  Weapon& sword = *Hero().Equipment().ActiveRightArmSlot()->Instance().As<Weapon>();
  const int before = sword.RawDamages()[0].Value;
  EXPECT_FALSE(sword.DealsNonPhysicalDamage());
  Wear("Item-CopperRing");
  Step(0.1);
  // Both slash additions join the sword's own entry, 2 + 3 = 5, and the burn becomes a second
  // entry.
  EXPECT_EQ(sword.CalculateModifiedDamage(), (Pairs{{DamageType::Slash, before + 5}, {DamageType::Burn, 4, 2}}));
  EXPECT_TRUE(sword.RawDamages().size() == 2 && sword.DealsNonPhysicalDamage());
}

TEST(Geometry, KnowsVerticalLinesAndEdges) {
  using namespace MathUtils;
  // A vertical line has no slope, so a formula with y = mx + b would divide by zero here.
  EXPECT_EQ(GetClosestPoint(GetLineEquation({1, 0}, {1, 5}), {0, 2}), (Vec2{1, 2}));
  EXPECT_EQ(GetClosestPoint(GetLineEquation({0, 0}, {2, 2}), {0, 2}), (Vec2{1, 1}));
  EXPECT_EQ(GetLinesCrossPoint({0, 3}, {1, 3}, {2, 0}, {2, 1}), (Vec2{2, 3}));
  // The ends of a range may come in either order: 2 to 10 and 0 to 4 share 2 to 4.
  EXPECT_EQ(GetIntersectsWidth1D({10, 2}, {0, 4}), 2);
  // Ranges that only touch do intersect, but a point on the edge of a rectangle isn't inside it.
  EXPECT_TRUE(IsIntersects1D({0, 1}, {1, 2}) && !PointInsideRect({0, 1}, {1, 0}, {1, 0.5f}));
  EXPECT_FALSE(SolveQuadraticEquation({1, 0, 1}));
  const auto leaving = FindLineSphereIntersections({}, {4, 0, 0}, {}, 2);
  // A line that starts at the centre of the sphere crosses its surface once, at the radius of 2.
  // One that passes right through crosses it twice.
  EXPECT_TRUE(leaving.Count == 1 && leaving.Points[0] == (Vec3{2, 0, 0}));
  EXPECT_EQ(FindLineSphereIntersections({-4, 0, 0}, {4, 0, 0}, {}, 2).Count, 2);
}
