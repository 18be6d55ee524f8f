/*
 * Shoots projectiles at walls and characters and checks what they hit, what they cost the victim
 * and where they end up. The fixture gives balls and arrows the same 10 points of damage and no
 * gravity, so flights are straight and losses can be reckoned by hand. Extensions are added to a
 * bare ball to try single behaviours such as homing or exploding.
 */
#include "engine/particles/particle_system.hpp"
#include "engine/physics/rigid_body.hpp"
#include "game/combat/damage/damage_origin.hpp"
#include "game/combat/damage/head.hpp"
#include "game/combat/projectiles/extensions/proj_ex_aftermath.hpp"
#include "game/combat/projectiles/extensions/proj_ex_explosive.hpp"
#include "game/combat/projectiles/extensions/proj_ex_homing_missile.hpp"
#include "game/combat/projectiles/extensions/proj_ex_stuckable.hpp"
#include "game/player/defence/block_tags.hpp"
#include "game/props/surfaces/ground_material_provider.hpp"
#include "tests/game/combat/combat_test.hpp"

namespace {
class Projectiles : public CombatTest {
 protected:
  static constexpr Vec3 Ahead{0, 0, 30};
  static Projectile& Ready(SceneObject& object, Vec3 from) {
    object.Tf().SetPosition(from);
    auto& projectile = object.FindOrAdd<Projectile>();
    projectile.GravityScale = 0;
    projectile.Damage = {{DamageType::Pierce, 10}};
    return projectile;
  }
  static Projectile& Arrow(Vec3 from = Vec3::Up) { return Ready(Spawn("Projectile-Arrow"), from); }
  static Projectile& Ball(Vec3 from = Vec3::Up) { return Ready(Create("ball"), from); }
  // Returns at the landing, so a test can look at that very moment; a shot that doesn't land
  // within 5 seconds fails the test.
  static void Fly(Projectile& projectile, Vec3 velocity = Ahead) {
    projectile.Shoot(velocity);
    EXPECT_TRUE(StepUntil([&] { return projectile.HasLanded(); }, 5));
  }
};

struct Mist : Component, IProjectileHitValidationSource {
  bool ValidateHit(Projectile&, const CastHit&) override { return false; }
};
}  // namespace

TEST_F(Projectiles, PassTheirOwnerDodgersTriggersAndWhatRefusesThem) {
  // All stand in one line of flight with the victim last: reaching him at 12 proves that the four
  // before him let the ball through.
  CharacterBase &owner = Man({0, 0, 2}), &dodger = Man({0, 0, 4}), &victim = Man({0, 0, 12});
  Wall({0, 1, 6}).SetTrigger(true);
  Wall({0, 1, 8}).Object().Add<Mist>();
  Projectile& ball = Ball();
  ball.SetOwner(&owner.Object());
  ball.LetPass(&dodger.Object());
  ball.Damage.push_back({DamageType::Fire, 5});
  ball.Damage.push_back({DamageType::Burn, 14});  // has no duration, so it deals no damage
  std::vector<Ref<SceneObject>> credited;
  victim.Health()->DamageTaken.Add(
      &victim, [&](const DamageTakenEventArgs& hit) { credited.push_back(DamageOrigin::RootOf(hit)); });
  ball.Shoot(Ahead);
  EXPECT_EQ(Projectile::Flying().size(), 1u);
  Step(1);
  EXPECT_EQ(owner.Health()->Value() + dodger.Health()->Value(), 200);
  // 100 - 10 - 5: the pierce and the fire are told as two hits, both credited to the owner.
  EXPECT_EQ(victim.Health()->Value(), 85);
  EXPECT_EQ(credited, std::vector<Ref<SceneObject>>(2, &owner.Object()));
  EXPECT_TRUE(Projectile::Flying().empty());
}

TEST_F(Projectiles, ThatMissTheWorldDoNotFlyForEver) {
  const Ref<Projectile> ball = &Ball();
  ball->Shoot(Ahead);
  // The flight is stepped by itself, second by second: the ball still exists after 50 and is gone
  // by 61.
  for (int second = 0; second < 50; ++second) ball->Step(1);
  Step();
  EXPECT_TRUE(ball);
  for (int second = 0; second < 11; ++second) ball->Step(1);
  Step();
  EXPECT_FALSE(ball);
}

TEST_F(Projectiles, HitWhoRunsTowardsThemButNotWhomTheyStartIn) {
  // Twelve starts 0.05 apart make ball and runner meet at different points of a frame, so a gap
  // between their moves would show in some of them.
  for (int i = 0; i < 12; ++i) {
    Scenes::Create("Range", true);
    CharacterBase &around = Man(), &runner = Man({0, 0, 5 + float(i) * 0.05f});
    Projectile& ball = Ball();
    ball.Shoot(Ahead);
    for (int frame = 0; frame < 15; ++frame) {
      runner.Tf().SetPosition(runner.Tf().Position() - Vec3::Forward * float(6 * Frame));
      Step();
    }
    EXPECT_EQ(runner.Health()->Value(), 90) << i;
    EXPECT_EQ(around.Health()->Value(), 100);
  }
}

TEST_F(Projectiles, ArrowsStickInWoodAndBounceOffStone) {
  for (auto [material, sticks] :
       {std::pair{"Old_Wooden_Bridge", true}, {"AudioEffect-field", true}, {"Stone", false}}) {
    Scenes::Create("Range", true);
    // The wall is only 0.02 thick and the arrow flies at 120 a second, so checking just where it
    // stands after a frame would miss the wall.
    Configure(Wall({0, 1, 5}, {4, 4, 0.02f}).Object().Add<GroundMaterialProvider>(),
              fmt::format(R"({{"materialName": "{}"}})", material));
    const Ref<Projectile> arrow = &Arrow();
    Fly(*arrow, Ahead * 4);
    EXPECT_EQ(arrow->Find<ProjEx_Stuckable>()->IsStuck, sticks);
    EXPECT_NEAR(arrow->TipPosition().Z, 5, 0.05f);
    Step(0.3);
    EXPECT_LT(arrow->Tf().Position().Z, 5) << material;
    Step(2.9);
    EXPECT_EQ(bool(arrow), sticks);
  }
}

TEST_F(Projectiles, AnArrowInTheHeadHurtsThriceAndFollowsIt) {
  CharacterBase& victim = Man({0, 0, 5}, 100, "Human-Figure");
  Configure(victim, R"({"colliders": ["Head"]})");
  const Ref<SceneObject> head = &victim.Colliders()[0]->Object();
  head->FindOrAdd<Head>();
  const size_t children = head->Tf().Children().size();
  const Ref<Projectile> arrow = &Arrow();
  arrow->Layers = Layers::Mask({"enemy-controller"});
  Fly(*arrow);
  // The head triples the 10 to 30.
  EXPECT_EQ(victim.Health()->Value(), 70);
  victim.Animator()->Play("Death");
  Step(2);
  // The dying body has moved its head by now, and the tip must still be at it. After 10.2 seconds
  // in all, the arrow must be gone without leaving a child under the head.
  EXPECT_LT(Distance(arrow->TipPosition(), head->Tf().Position()), 0.3f);
  Step(8.2);
  EXPECT_TRUE(!arrow && head->Tf().Children().size() == children);
}

TEST_F(Projectiles, GuardsBlockStopOrSendThemBack) {
  CharacterBase &archer = Man(), &guard = Man({0, 0, 6});
  auto shootAt = [&](auto answer) {
    // Set and not Add, because the place is already taken from the second shot on and Add throws
    // then.
    guard.Health()->DamageValidation.Set(DamageValidationId::Blocking, &guard, answer);
    Projectile& arrow = Arrow();
    arrow.SetOwner(&archer.Object());
    std::string heard = "nothing";
    arrow.Hit.Add(&guard, [&](const HitInfo& hit) { heard = hit.Blocked ? "blocked" : "hit"; });
    Fly(arrow);
    return heard;
  };
  EXPECT_EQ(shootAt([](DamageValidationEventArgs& hit) { hit.CustomData.Add(ProjectileBlockedEventTag{}); }),
            "blocked");
  EXPECT_EQ(shootAt([](DamageValidationEventArgs& hit) { hit.CustomData.Add(ProjectileStoppedTag{}); }), "nothing");
  EXPECT_EQ(shootAt([&](DamageValidationEventArgs& hit) {
              Projectile& arrow = *hit.Damager->Find<Projectile>();
              // Sending the arrow back from inside the validation ends the old one without a Hit;
              // a new one with 33 damage flies at the archer and leaves him 67.
              arrow.SpawnDeflected(*arrow.LandingHit(), &guard.Object(), {{DamageType::Pierce, 33}}, -Ahead);
            }),
            "nothing");
  Step(0.5);
  EXPECT_EQ(archer.Health()->Value(), 67);
}

TEST_F(Projectiles, ASpinningAxeStrikesWithItsBladeWhatItsMiddleMisses) {
  CharacterBase& victim = Man({1.2f, 0, 3});
  Projectile& axe = Ball();
  auto& blade = axe.Object().Add<CapsuleCollider>();
  blade.SetTrigger(true);
  blade.SetDirection(CapsuleAxis::Z);
  blade.SetRadius(0.05f);
  blade.SetHeight(1);
  // The blade reaches from the middle to 1 ahead. The middle passes 1.2 to the side of the victim,
  // so the blade touches him only while it points his way.
  blade.SetCenter({0, 0, 0.5f});
  axe.Object().Add<ProjEx_ThrownWeapon>();
  axe.SetShape({{&blade}});
  axe.AngularVelocity = {0, 60, 0};
  Fly(axe, {0, 0, 5});
  EXPECT_EQ(victim.Health()->Value(), 90);
  EXPECT_EQ(axe.StruckWith().Get(), &blade);
  EXPECT_GT(axe.Tf().Forward().X, 0.7f) << "it stops where it touches";
  EXPECT_NEAR(Length(Flat(axe.Find<RigidBody>()->Velocity())), 1.5f, 0.2f);
}

TEST_F(Projectiles, AnExplosionHurtsEachOnceAndCountsAsItsHits) {
  CharacterBase &struck = Man({0, 0, 5}), &beside = Man({1.5f, 0, 5}), &away = Man({9, 0, 5});
  // A second collider must not make the blast count twice for him: he loses 20 once.
  beside.Object().Add<SphereCollider>();
  Projectile& bomb = Ball();
  auto& charge = Configure(
      bomb.Object().Add<ProjEx_Explosive>(),
      R"({"radius": 3, "damages": [{"type": "Fire", "value": 20}], "routeExplosionDamageToProjectile": true})");
  int hits = 0;
  bomb.Hit.Add(&bomb, [&](const HitInfo&) { ++hits; });
  Fly(bomb);
  charge.Explode();
  Step(0.1);
  EXPECT_EQ((std::array{struck.Health()->Value(), beside.Health()->Value(), away.Health()->Value()}),
            (std::array{70, 80, 100}));
  // The struck man was hurt by both pierce and blast, 30 in all, but the two victims make just two
  // hits.
  EXPECT_EQ(hits, 2);
}

TEST_F(Projectiles, AMissileThatIsAboutToMissClimbsAndComesBack) {
  CharacterBase& target = Man({12, 0, 4});
  Projectile& missile = Ball();
  missile.Object().Add<ProjEx_Boss_MedusaHomingMissile>().TargetPosition = target.Tf().Position() + Vec3::Up;
  missile.Shoot({0, 0, 10});
  Step(0.25);
  EXPECT_GT(missile.Velocity.Y, 5);
  EXPECT_TRUE(StepUntil([&] { return target.Health()->Value() == 90; }, 4));
}

TEST_F(Projectiles, DebrisFallsAndItsSparksStayBehind) {
  Wall({0, 1, 5});
  Projectile& ball = Ball();
  const Ref<ParticleSystem> sparks = &Scenes::Active().Create("sparks", &ball.Tf()).Add<ParticleSystem>();
  ball.Object().Add<ProjEx_Debris>();
  Configure(ball.Object().Add<ProjEx_Particles>(), R"({"particles": "sparks"})");
  Fly(ball);
  Step(1);
  EXPECT_LT(ball.Tf().Position().Y, 0);
  EXPECT_LT(ball.Tf().Position().Z, 5) << "it has gone through the wall";
  // The sparks stay where the ball landed, though they were its child and it has fallen on.
  EXPECT_LT(Distance(sparks->Tf().Position(), {0, 1, 4.8f}), 0.05);
  Step(9.1);
  EXPECT_FALSE(sparks);
}
