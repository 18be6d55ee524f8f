/*
 * Checks where footprints appear, how they are kept and when steps are heard or slowed by water.
 * Some tests use a small set of stamps of their own on a slab, so that room for prints and the
 * edges of the ground are known exactly. Others let real creatures or the hero walk and fall, and
 * read the marks that these leave by themselves. The last two check plain rules for settings and
 * step sounds without any walking.
 */
#include "engine/physics/simple_colliders.hpp"
#include "game/enemies/framework/footprints/creature_foot_prints.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/player/movement/foot_steps.hpp"
#include "game/player/steps/foot_prints.hpp"
#include "game/props/footprints/footprints_setting.hpp"
#include "game/props/moving_platform.hpp"
#include "tests/game/support/hero_test.hpp"

namespace {
class FootprintsTest : public HeroTest {
 protected:
  void SetUp() override {
    HeroTest::SetUp();
    const auto settings = FootPrintsSettings::Load();
    // Room for only three pits, so that a test can fill it.
    Stamps.emplace(settings, FootPrintStamps::Layout{.Name = "Test", .Pit = {settings->Pit, 3}});
  }

  // A slab that is two metres across, with its top at (10, 3, 0).
  static SceneObject& Slab(std::string_view ground, float slope = 0) {
    SceneObject& slab = Spawn(ground, {10, 3, 0}, Quat::Euler(slope, 0, 0));
    auto& box = slab.Add<BoxCollider>();
    box.SetSize({2, 0.2f, 2});
    // The box hangs below the object's origin, which puts the origin on the surface. A slope then
    // turns the slab about the very point that is trodden on.
    box.SetCenter({0, -0.1f, 0});
    return slab;
  }

  // Fails if there is no ground below the point or if the ground refuses the print; the tests
  // don't tell these apart.
  bool Tread(float z = 0, Vec3 facing = Vec3::Forward) {
    const auto ground = Stamps->GroundBelow({10, 3, z});
    return ground && Stamps->AddPrint(*ground, {.Facing = facing});
  }

  std::span<Particle> Prints() { return Stamps->System(FootPrintStamps::Pits)->Live(); }

  std::optional<FootPrintStamps> Stamps;
};

TEST_F(FootprintsTest, OnlyGroundThatCanHoldAPrintGetsOne) {
  // The limit of the slope lies between 39.5 and 41 degrees. The slab ends at z = 1, so a foot at
  // 0.9 that points forwards reaches over the edge, while one turned sideways still fits. Facing
  // straight up leaves no direction along the ground.
  const struct {
    const char* What;
    std::string_view Ground;
    float Slope, Z;
    Vec3 Facing;
    bool Prints;
  } cases[] = {
      {"a bank", "Ground-sand", 39.5f, 0, Vec3::Forward, true},
      {"too steep", "Ground-sand", 41, 0, Vec3::Forward, false},
      {"toes over the edge", "Ground-sand", 0, 0.9f, Vec3::Forward, false},
      {"along the edge", "Ground-sand", 0, 0.9f, Vec3::Right, true},
      {"no direction", "Ground-sand", 0, 0, Vec3::Up, false},
      {"hard", "Ground-stone", 0, 0, Vec3::Forward, false},
  };
  for (const auto& one : cases) {
    SceneObject& slab = Slab(one.Ground, one.Slope);
    EXPECT_EQ(Tread(one.Z, one.Facing), one.Prints) << one.What;
    // Removed at once, so that the next slab doesn't share its place with this one.
    slab.DestroyNow();
  }
}

TEST_F(FootprintsTest, PrintsRideOnAPlatformAndGoWithIt) {
  SceneObject& platform = Slab("Ground-sand");
  platform.Add<MovingPlatform>();
  EXPECT_TRUE(Tread(0.5f) && Tread() && Tread());
  EXPECT_FALSE(Tread()) << "there is room for three";

  platform.Tf().SetPose({10, 5, 0}, Quat::Euler(0, 90, 0));
  // These stamps belong to the test, so it has to move them along with the platform itself.
  Stamps->Carry();
  // The quarter turn carries the first print's offset from 0.5 along z to 0.5 along x. The
  // remaining 0.06 is its shift towards the toes, and 0.01 lifts it off the surface.
  EXPECT_LT(Distance(Prints()[0].Position, {10.56f, 5.01f, 0}), 0.01f);
  // A print lies flat with its up axis along the foot, which now points to the right.
  EXPECT_LT(Angle(Quat::Euler(Prints()[0].Rotation) * Vec3::Up, Vec3::Right), 5);

  platform.DestroyNow();
  Stamps->Carry();
  Step();
  EXPECT_TRUE(Prints().empty());
}

TEST_F(FootprintsTest, EveryKindThatWalksTreads) {
  for (const char* kind :
       {"Enemy-Satyr", "Enemy-Zombie", "Enemy-Boar", "Enemy-Hound", "Enemy-Spider", "Enemy-Scorpion", "Enemy-Mantis",
        "Enemy-Turtle", "Enemy-Mushroom", "Enemy-Skeleton", "Enemy-Fishman", "Enemy-Soldier", "Enemy-DemonDog",
        "Enemy-HalfSlider", "Enemy-Spiderling", "Enemy-Plant", "Enemy-Limos", "Enemy-MarbleStatue"}) {
    // The counter is shared by the creatures, so steps of the previous kind would otherwise count
    // for this one.
    CreatureFootPrints::Instance()->ResetCounters();
    SceneObject& enemy = Spawn(kind, {0, 0, 8});
    for (const auto initializer : enemy.FindAll<ISpawnedInitializer>()) initializer->Initialize({});
    // A target eight metres away makes the creature walk.
    enemy.Find<TargetFinder>()->ForceTarget(&Hero().Object());
    EXPECT_TRUE(StepUntil([] { return CreatureFootPrints::Instance()->Count().Steps >= 2; })) << kind;
    enemy.DestroyNow();
  }
}

TEST_F(FootprintsTest, AFallLeavesBothSolesAndACraterButAHopLeavesNothing) {
  Slab("Ground-sand");
  // The drop of 0.3 metres leaves no marks, the one of 2 metres leaves one crater and two soles.
  for (const auto [height, craters] : {std::pair{0.3f, 0}, std::pair{2.f, 1}}) {
    SpawnHero({10, 3 + height, 0});
    Step(1.5);
    const FootPrintStamps& marks = *Hero().Find<FootPrints>()->Stamps();
    EXPECT_EQ(marks.System(FootPrintStamps::Impacts)->Count(), craters) << height;
    EXPECT_EQ(marks.System(FootPrintStamps::Pits)->Count(), 2 * craters) << height;
  }
}

TEST_F(FootprintsTest, HeSprintsThroughShallowWaterButNotThroughDeep) {
  Transform& water = Spawn("WadingWater").Tf();
  water.SetLocalScale({70, 1, 70});
  Push({0, 1});
  Step(0.3);
  Tap(Sprint);
  // The shallow depth comes first because he has to be sprinting still when the water gets deep;
  // nothing starts the sprint again.
  for (const float depth : {0.3f, 0.45f}) {
    water.SetPosition({0, depth, 0});
    Step(1);
    EXPECT_TRUE(Hero().FootSteps().IsInWater());
    EXPECT_EQ(Hero().Mover().IsSprinting(), depth < 0.35f) << depth;
  }
}

TEST_F(FootprintsTest, TheGraphicsModeSetsTheLevelOnlyOnce) {
  Settings& settings = SharedSave().Settings;
  // The first call finds the flag unset and takes the level. The second must change nothing, or a
  // later change of mode would overwrite the player's own choice.
  settings.FootprintsFromModeV1 = false;
  FootprintsSetting::TakeFromModeOnce(settings, FootprintsLevel::HeroOnly);
  FootprintsSetting::TakeFromModeOnce(settings, FootprintsLevel::Off);
  EXPECT_EQ(settings.Footprints.Value(), FootprintsLevel::HeroOnly);
}

TEST(FootSteps, AClipThatHardlyCountsStepsSoftlyAndOnlyWhileHeCreeps) {
  using enum FootSteps::StepKind;
  // At 0.51 the clip counts as a step, soft if the second argument says so. At 0.5 only a soft
  // step is possible, which needs a low third value (0.4 passes, 0.6 doesn't) and a last value
  // that is high enough (0.31 passes, 0.29 doesn't). At 0.14 there is no step even when both are
  // met.
  EXPECT_EQ(FootSteps::KindOf(0.51f, false, 1, 0), Normal);
  EXPECT_EQ(FootSteps::KindOf(0.51f, true, 1, 0), Soft);
  EXPECT_EQ(FootSteps::KindOf(0.5f, false, 0.4f, 0.31), Soft);
  EXPECT_EQ(FootSteps::KindOf(0.5f, false, 0.4f, 0.29), None);
  EXPECT_EQ(FootSteps::KindOf(0.5f, false, 0.6f, 1), None);
  EXPECT_EQ(FootSteps::KindOf(0.14f, false, 0, 1), None);
}
}  // namespace
