// The axes of the Amazons: how they fly, where they stay, and what they do to shields.
#include "engine/physics/physics.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/mechanics/powers/amazons/axe_flight.hpp"
#include "game/mechanics/powers/amazons/thrown_axe.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "tests/game/mechanics/power_test.hpp"
#include "tests/game/support/fight_test.hpp"

namespace {
// Drives the axes through the real hero: a test places enemies, taps or holds the heavy attack,
// steps simulated time and then reads lost health, animation names and the state of the hand
// slots. Both axes are taken up before each test, and a handler on the hero's shots keeps the
// latest axe in _thrown. Throw and ThrowAndLand wait on that field, so a test can follow one axe
// from the hand to where it ends. With an enemy at some distance the heavy attack throws, and with
// one close by it strikes and sends out ghosts of the axes.
class Amazons : public PowerTest {
 protected:
  void SetUp() override {
    PowerTest::SetUp();
    Hero().Attacker().OnShot.Add(
        &Hero(), [this](ShootingProjectileEventArgs shot) { _thrown = shot.Projectile->Find<ThrownAxe>(); });
    TakeUpBoth();
  }
  static void TakeUpBoth() {
    Wear("Item-SagarisOfHippolyta");
    Wear("Item-SagarisOfPenthesilea");
  }
  static PlayerEquipmentSlot& LeftHand() { return Hero().Equipment().LeftArm(); }
  // The larger maximum comes before Restore, so that the enemy starts with all of the 2000 and
  // outlives the blows that the tests measure.
  static AI& Sturdy(std::string_view kind, Vec3 position) {
    AI& enemy = Statue(kind, position);
    enemy.Health()->SetMaxValue(2000);
    enemy.Health()->Restore();
    return enemy;
  }
  // The block animation is played by hand and its layer locked, so that no ordinary animation
  // takes the guard down before the test strikes. The wait after it gives the pose time to come
  // in.
  static AI& Guarding(Vec3 position) {
    AI& enemy = Sturdy("Enemy-SatyrShieldBearer", position);
    Step(0.3);
    enemy.Animator()->Play({.Animation = "Armed-Shield-Block", .LockLayer = true}, 1);
    Step(0.3);
    return enemy;
  }

  // Gives back a null reference when no axe leaves the hand within a second, which is how tests
  // see a refused throw. Stamina is refilled first, so that a refusal can't come from want of
  // breath, and the field is cleared before the tap, since an axe from an earlier throw would end
  // the wait at once.
  Ref<ThrownAxe> Throw() {
    FightTest::StepUntilFree();
    Hero().Stamina().Restore();
    _thrown = nullptr;
    Tap(HeavyAttack);
    StepUntil([&] { return bool(_thrown); }, 1);
    return _thrown;
  }
  // Flying stands for both failures, no throw at all and an axe still in the air after five
  // seconds, so a test that expects Stuck or Lying fails in either case.
  ThrownAxe::State ThrowAndLand() {
    const auto axe = Throw();
    if (!axe) return ThrownAxe::State::Flying;
    StepUntil([&] { return axe->Now() == ThrownAxe::State::Stuck || axe->Now() == ThrownAxe::State::Lying; }, 5);
    return axe->Now();
  }

  Ref<ThrownAxe> _thrown;
};

TEST_F(Amazons, AnAxeArrivesWithItsEdgeFirst) {
  constexpr Vec3 From{0, 1.6f, 0}, Edge{0, -0.3f, 0.1f};
  for (const Vec3 to : {Vec3{0, 1, 8}, Vec3{5, 4, 5}, Vec3{0, 1, -0.3f}}) {
    const Vec3 velocity = AxeFlight::LaunchVelocity(From, to, 20);
    // The flight lasts as long as the straight way at speed 20, but at least 0.05 s. The first
    // target is about 8.02 away and takes 0.40 s; the last is 0.67 away, which would give 0.034 s
    // and is raised to 0.05.
    const float seconds = std::max(Distance(From, to) / 20, 0.05f);
    EXPECT_LT(Distance(From + velocity * seconds + Physics::Gravity() * (seconds * seconds / 2), to), 0.01f);

    const Vec3 axis = AxeFlight::SpinAxis(Vec3::Right, velocity);
    EXPECT_GE(Dot(axis, Cross(Vec3::Up, velocity)), 0) << "it tumbles forward";
    const float spin = AxeFlight::TimedSpin(Edge, axis, velocity, 0.4f, ToRadians(900));
    // The spin may differ from the wish just enough to bring the edge round in time. Half a turn
    // within 0.4 s is Pi / 0.4, or 450 degrees per second, beside the 900 asked for.
    EXPECT_NEAR(spin, ToRadians(900), Pi / 0.4f) << "at most half a turn more or less";
    // Both directions are flattened onto the plane across the axis, because turning can't change
    // what lies along the axis. The velocity compared is the one at arrival, with 0.4 s of gravity
    // added.
    const Vec3 edge = Quat::AngleAxis(ToDegrees(spin * 0.4f), axis) * ProjectOnPlane(Edge, axis);
    EXPECT_LT(Angle(edge, ProjectOnPlane(velocity + Physics::Gravity() * 0.4f, axis)), 0.1f);
  }
  // Straight up, the cross product with Up is zero and gives no forward side, yet the axis must
  // still have unit length.
  EXPECT_NEAR(Length(AxeFlight::SpinAxis(Vec3::Right, Vec3::Up * 9)), 1, 1e-5f);

  using Power = UM_AmazonSagarides_AmazonsThrow;
  const DamagePair axe[] = {{DamageType::Slash, 10}, {DamageType::Fire, 4}, {DamageType::Slash, 5}};
  // The factor 1.5 reaches the slash parts alone: 10 becomes 15, 5 becomes 7.5 and rounds to 8,
  // and fire stays 4. Parts of the same type aren't merged.
  EXPECT_EQ(Power::DamageOf(axe, 1.5f, 1),
            (std::vector<DamagePair>{{DamageType::Slash, 15}, {DamageType::Fire, 4}, {DamageType::Slash, 8}}));
}

TEST_F(Amazons, TheHandIsEmptyUntilTheAxeIsBack) {
  AI& enemy = Sturdy("Enemy-Satyr", {0, 0, 7});
  ASSERT_TRUE(Throw());
  EXPECT_FALSE(RightHand().IsActive());
  EXPECT_TRUE(LeftHand().IsActive());
  ASSERT_TRUE(StepUntil([&] { return Lost(enemy) > 0; }, 1));
  FightTest::StepUntilFree();
  Tap(HeavyAttack);
  EXPECT_FALSE(Playing().starts_with("AmazonsThrow")) << "he keeps the other";
  EXPECT_FALSE(RightHand().IsActive());
  ASSERT_TRUE(StepUntil([] { return RightHand().IsActive(); }, 2.1));
  EXPECT_FALSE(RightHand().Hider.IsActive());

  struct Case {
    const char* Name;
    void (*Happens)();
  };
  // Each change happens while the axe is away. Neither the hider nor the deactivator of the slot
  // may outlast it, or whatever the hand holds next would stay hidden.
  const Case cases[] = {{"something else lies in the hand", [] { RightHand().Equip(Give("Item-Xiphos")); }},
                        {"both are put away", [] {
                           RightHand().Equip(nullptr);
                           LeftHand().Equip(nullptr);
                         }}};
  for (const auto& [name, happens] : cases) {
    SCOPED_TRACE(name);
    TakeUpBoth();
    ASSERT_TRUE(Throw());
    happens();
    Step(0.2);
    EXPECT_FALSE(RightHand().Hider.IsActive() || RightHand().Deactivator.IsActive());
  }
}

TEST_F(Amazons, AloneInTheLeftHandItFliesAndComesBackToo) {
  RightHand().Equip(nullptr);
  Sturdy("Enemy-Satyr", {0, 0, 7});
  ASSERT_TRUE(Throw());
  EXPECT_EQ(Playing(), "AmazonsThrow-Overhead-L");
  EXPECT_FALSE(LeftHand().IsActive());
  // He dies and rises while the axe is under way, so its return must not depend on his staying
  // alive.
  Hero().Health()->Kill();
  Step(0.5);
  Hero().Revive();
  Step(2);
  EXPECT_TRUE(LeftHand().IsActive()) << "though he died meanwhile";
  EXPECT_FALSE(LeftHand().Hider.IsActive());
  EXPECT_TRUE(Throw());
}

TEST_F(Amazons, WhoCanChargeThrowsWithATapAndChargesWithAHold) {
  FightTest::Learn("Mastery-Warfare-DualStance");
  FightTest::Learn("Mastery-Warfare-ChargedSwing");
  Sturdy("Enemy-Satyr", {0, 0, 7});
  Step(0.3);
  Hold(HeavyAttack);
  Step(1);
  EXPECT_TRUE(Playing().contains("charge")) << Playing();
  Release(HeavyAttack);
  EXPECT_FALSE(_thrown);
  EXPECT_TRUE(Throw());
}

TEST_F(Amazons, HeThrowsOnlyWhereNobodyIsInReach) {
  struct Case {
    Vec3 Enemy;
    std::optional<Vec3> Wall;
    bool Throws;
  };
  // An enemy at 7 is thrown at, while 2.6 is too near and 10.2 too far. In the last case the
  // distance is right, but a wall at 4 stands between them.
  const Case cases[] = {{{0, 0, 7}, {}, true},
                        {{0, 0, 2.6f}, {}, false},
                        {{0, 0, 10.2f}, {}, false},
                        {{0, 0, 7}, Vec3{0, 1.5f, 4}, false}};
  for (const auto& [place, wall, throws] : cases) {
    SCOPED_TRACE(place.Z);
    Hero().Tf().SetPosition({});
    AI& enemy = Sturdy("Enemy-Satyr", place);
    const Ref<SceneObject> box = wall ? &Box(*wall, {3, 3, 0.3f}) : nullptr;
    Step(0.2);
    EXPECT_EQ(bool(Throw()), throws);
    enemy.Object().DestroyNow();
    if (box) box->DestroyNow();
    // Leaves a thrown axe time to return, as the next case needs it in the hand again.
    Step(2.1);
  }
  Hero().Tf().SetPosition({});
  Sturdy("Enemy-Satyr", {0, 0, 7});
  Sturdy("Enemy-Satyr", {2, 0, 0});
  EXPECT_FALSE(Throw()) << "somebody else is in reach";
}

TEST_F(Amazons, TheEdgeStaysInFleshAndShieldsAndFallsWithTheShield) {
  AI& satyr = Sturdy("Enemy-Satyr", {0, 0, 6});
  EXPECT_EQ(ThrowAndLand(), ThrownAxe::State::Stuck);
  EXPECT_TRUE(_thrown->Tf().IsUnder(satyr.Tf()));
  // The axe hangs under the satyr in the tree and goes with him, so the hand must get its axe back
  // without it.
  satyr.Object().DestroyNow();
  Step(2.2);
  EXPECT_TRUE(RightHand().IsActive()) << "though its victim is gone with it";

  AI& bearer = Guarding({0, 0, 6});
  EXPECT_EQ(ThrowAndLand(), ThrownAxe::State::Stuck);
  EXPECT_TRUE(_thrown->Tf().IsUnder(bearer.Tf()));
  const float height = _thrown->Tf().Position().Y;
  bearer.Equipment()->LeftArm().Equip(nullptr);
  Step(1.5);
  EXPECT_EQ(_thrown->Now(), ThrownAxe::State::Lying);
  // It must have sunk from where it stuck and also be close to the ground; the smaller of the two
  // limits checks both.
  EXPECT_LT(_thrown->Tf().Position().Y, std::min(height, 0.2f));
  bearer.Object().DestroyNow();
  Step(1);

  AI& statue = Sturdy("Enemy-MarbleStatue", {0, 0, 6});
  EXPECT_EQ(ThrowAndLand(), ThrownAxe::State::Lying) << "marble takes no blade";
  EXPECT_GT(Lost(statue), 0);
}

TEST_F(Amazons, TheThirdBlockedBlowTakesTheShield) {
  AI& bearer = Guarding({0, 0, 1.5f});
  // Two hits from the same axe at the same moment make up one blow, as a real swing brings both
  // damage types.
  const auto strike = [&](PlayerEquipmentSlot& hand) {
    SceneObject& axe = hand.Instance()->Object();
    for (const DamageType kind : {DamageType::Slash, DamageType::Cleave})  // both parts of one blow
      bearer.Health()->TakeDamage(20, {&axe, &Hero().Object()}, {kind});
  };
  strike(RightHand());
  Step();
  EXPECT_TRUE(bearer.Equipment()->IsShielded());
  strike(RightHand());
  // With the earlier blow this makes three. The left axe strikes in the same frame as the right,
  // so blows must be told apart by axe and not by time alone.
  strike(LeftHand());
  Step();
  EXPECT_FALSE(bearer.Equipment()->IsShielded()) << "both axes struck at once";
}

TEST_F(Amazons, AThrownAxeTakesTheShieldTooAndFallsWithIt) {
  AI& bearer = Guarding({0, 0, 6});
  // Two blows from the held axes come first, so that the thrown one is the third.
  for (PlayerEquipmentSlot* hand : {&RightHand(), &LeftHand()})
    bearer.Health()->TakeDamage(20, {&hand->Instance()->Object(), &Hero().Object()}, {DamageType::Cleave});
  Step();
  ASSERT_TRUE(bearer.Equipment()->IsShielded());
  EXPECT_EQ(ThrowAndLand(), ThrownAxe::State::Lying);
  EXPECT_FALSE(bearer.Equipment()->IsShielded());
}

TEST_F(Amazons, GhostsOfTheAxesCutWhoeverStandsInTheirWay) {
  AI& struck = Sturdy("Enemy-SatyrBrute", {0, 0, 1.7f});
  AI& inTheWay = Sturdy("Enemy-Satyr", {-2.6f, 0, 0});
  AI& outside = Sturdy("Enemy-Satyr", {-4.4f, 0, 0});
  Tap(HeavyAttack);
  ASSERT_TRUE(StepUntil([&] { return Lost(inTheWay) > 0; }, 3));
  const int cut = Lost(inTheWay);
  EXPECT_LT(cut, Lost(struck));
  Step(0.4);
  // At most one cut in half a second: 0.4 s after the first there is none, but after 4 s more
  // there must have been at least a second.
  EXPECT_EQ(Lost(inTheWay), cut) << "each but twice a second";
  Step(4);
  const int all = Lost(inTheWay);
  EXPECT_GE(all, 2 * cut);
  FightTest::StepUntilFree();
  Tap(HeavyAttack);
  Step(2);
  EXPECT_EQ(Lost(inTheWay), all) << "the whirl rests";
  EXPECT_EQ(Lost(outside), 0);

  const auto ghosts = [] {
    return std::ranges::count_if(Scenes::Active().Roots(), [](auto& root) { return root->Name == "whirl-ghost-axe"; });
  };
  EXPECT_EQ(ghosts(), 0);
  // By now the whirl has rested long enough to start again, which the two ghosts below confirm.
  Step(8);
  Hero().Stamina().Restore();
  Tap(HeavyAttack);
  ASSERT_TRUE(StepUntil([&] { return ghosts() == 2; }, 2));
  LeftHand().Equip(nullptr);
  Step();
  EXPECT_EQ(ghosts(), 0) << "it takes both axes";
}
}  // namespace
