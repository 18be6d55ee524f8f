// Fog, shade, plants, roofs and the width of the view, around the real hero.
#include "engine/render/atmosphere.hpp"
#include "engine/render/rendering.hpp"
#include "game/combat/health/health.hpp"
#include "game/effects/probe_light.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/props/grass_bender.hpp"
#include "game/world/air/fog_volume_system.hpp"
#include "game/world/plants/grass_area.hpp"
#include "game/world/plants/interactable_bush.hpp"
#include "game/world/plants/tall_grass_plant.hpp"
#include "game/world/views/narrow_screen_field_of_view.hpp"
#include "game/world/views/replace_materials.hpp"
#include "tests/game/support/hero_test.hpp"

namespace {
class Surroundings : public HeroTest {
 protected:
  // Warping moves the hero at once, but whatever reacts to his place needs some time to notice
  // him.
  static void MoveHero(Vec3 place) {
    Hero().Mover().Warp(place);
    Step(0.4);
  }
};

TEST_F(Surroundings, FogIsBlendedFromTheVolumesOfTheHighestPriority) {
  auto fog = [](float start) {
    auto data = Assets::Create<FogVolumeData>("fog");
    data->StartDistance = start;
    return data;
  };
  auto volume = [&](float x, float width, float start, int priority) {
    auto& made = Create("volume").Add<FogVolume>();
    made.Tf().SetPosition({x, 0, 0});
    made.Tf().SetLocalScale({width, 100, 100});
    if (start > 0) made.FogVolumeData = fog(start);
    made.Priority = priority;
  };
  // The volumes reach from 0 to 100, 75 to 85, 40 to 100 and 180 to 220 along X.
  volume(50, 100, 10, 1);
  volume(80, 10, 60, 2);
  volume(70, 60, 30, 1);
  volume(200, 40, 0, 1);  // without a fog of its own, so the default fog is shown there
  const auto outside = fog(100);
  FogVolumeSystem::SetDefault(outside.Get());
  Transform& judge = Create("judge").Add<FogVolumeEvaluator>().Tf();
  // The atmosphere is global, so it's reset even if the test leaves early, or the fog would reach
  // later tests.
  const Finally restore{[] { Atmosphere::Current() = {}; }};

  // At 5 the first volume has half its weight, 5 inside its edge: (100 + 10) / 2 = 55. At 60 two
  // volumes of equal priority share: (10 + 30) / 2 = 20. At 80 the higher priority shuts both of
  // them out, and being 5 from its edges it blends with the default: (60 + 100) / 2 = 80.
  for (auto [x, start] : {std::pair{-5.f, 100.f}, {5, 55}, {20, 10}, {60, 20}, {80, 80}, {200, 100}}) {
    judge.SetPosition({x, 0, 0});
    FogVolumeSystem::UpdateFogVolumes();
    EXPECT_NEAR(Atmosphere::Current().Fog.Start, start, 0.01) << x;
  }
}

TEST_F(Surroundings, DustIsDarkerUnderARoofThanInTheSun) {
  Spawn("Sun", {}, Quat::Euler(80, 0, 0));
  Box({20, 4, 20}, {24, 0.5f, 24});
  // With the sun 80 degrees high, a cloud at a height of 30 throws its shadow 30 / tan 80° = 5.3
  // aside, to about z = -18.7. The probe at z = -18 is thus in the shadow without being under the
  // cloud.
  Box({-20, 30, -24}, {8, 0.5f, 8});  // a cloud, which hides the sun but little of the sky
  const Color open = ProbeLight::Tint({-20, 0, 20}, Vec3::Up), roofed = ProbeLight::Tint({20, 0, 20}, Vec3::Up);
  const Color shaded = ProbeLight::Tint({-20, 0, -18}, Vec3::Up);
  EXPECT_NEAR(open.R, 1, 0.001);
  // The roof takes both sun and sky away, so the tint stops at its lower limit.
  EXPECT_FLOAT_EQ(roofed.R, ProbeLight::MinTint);
  EXPECT_LT(shaded.R, 0.3);
  EXPECT_GT(shaded.B, shaded.R) << "what is left is the sky's blue";
  EXPECT_NEAR(ProbeLight::Tint({-20, 0.2f, -18}, -Vec3::Up).R, 1, 0.001) << "the sun adds nothing from behind";
}

TEST_F(Surroundings, TheFirstTenBendGrassAndWhoLeavesStopsBendingIt) {
  auto slots = [] {
    // The slots are read after a step, because they are written for the shaders in the course of a
    // frame.
    Step();
    return Render::Globals().Get<std::vector<Vec4>>("_GrassBenders").value();
  };
  std::vector<Ref<GrassBender>> others;  // besides the hero, who has slot 0
  for (int i = 1; i <= 11; ++i) {
    others.push_back(&Create("bender").Add<GrassBender>());
    others.back()->Tf().SetPosition({float(i), 0, 0});
  }
  // Ten slots hold the hero and the benders 1 to 9. The benders at 10 and 11 have to wait.
  EXPECT_EQ(slots().at(9), (Vec4{9, 0, 0, 1}));
  others[0]->SetEnabled(false);
  // When the first bender leaves, the others move up in order, so slot 9 gets the bender at 10 and
  // not the last one.
  EXPECT_EQ(slots().at(9), (Vec4{10, 0, 0, 1}));
  for (auto other : others) other->SetEnabled(false);
  // Slots that nobody uses any more must be zeroed, or the grass would stay bent where the last
  // bender was.
  EXPECT_EQ(slots().at(1), Vec4());
}

TEST_F(Surroundings, TallPlantsHideWhatIsNearThem) {
  SceneObject& reeds = Spawn("Reeds", {-0.1f, 0, 4.1f});
  SceneObject& twin = Spawn("Reeds", {-0.1f, 0, 4.1f});
  // The point is 0.5 and 0.3 away, which makes 0.58 and is within 0.6. At z = 3.7 it would be 0.5
  // and 0.4, or 0.64, and too far. The third check is right above the plant, but at 1.6 it is too
  // high, while 1.5 still counts.
  EXPECT_TRUE(TallGrassPlant::IsNear({0.4f, 1.5f, 3.8f}, 0.6f)) << "across the corner of four cells";
  EXPECT_FALSE(TallGrassPlant::IsNear({0.4f, 0, 3.7f}, 0.6f));
  EXPECT_FALSE(TallGrassPlant::IsNear({-0.1f, 1.6f, 4.1f}, 0.6f));
  // The plant is moved before it's turned off, so its removal can't go by its present place. Its
  // twin at the old place must still be found, and the count must come down to 0 in the end.
  reeds.Tf().SetPosition({30, 0, 0});
  reeds.SetActive(false);
  EXPECT_TRUE(TallGrassPlant::IsNear({-0.1f, 0, 4.1f}, 0));
  twin.SetActive(false);
  EXPECT_EQ(TallGrassPlant::Count(), 0);

  const Vec3 meadow{-30, 4, 10};  // the blades stand on the land, which is 4 m high here
  const auto grass = Spawn("TallGrass", meadow).Find<GrassArea>();
  // An area whose component is disabled is still listed and still hides, which the checks below
  // rely on.
  grass->SetEnabled(false);
  ASSERT_EQ(GrassArea::TallAreas(), std::vector{grass});
  EXPECT_TRUE(grass->Hides(meadow, 0.6f));
  EXPECT_FALSE(grass->Hides(meadow + Vec3{4.4f, 0, 3.4f}, 0.6f)) << "nothing grows in the corners";
  EXPECT_FALSE(grass->Hides(meadow + Vec3{5, 0, 0}, 3)) << "outside of its bounds";
}

TEST_F(Surroundings, ABushHidesTheHeroInsideItAndStandsUprightAfterAnyShaking) {
  SceneObject& bush = Spawn("HidingBush", {0, 0, 5});
  Step(1);
  // The point is inside the bush, but the hero isn't, so nothing is hidden yet.
  EXPECT_FALSE(InteractableBush::HidesPlayerAt({0, 0, 5}, 1.2f));
  MoveHero({0, 0, 4.5f});
  EXPECT_TRUE(InteractableBush::HidesPlayerAt(Position(), 1.2f));
  EXPECT_FALSE(InteractableBush::HidesPlayerAt({0, 0, 3.7f}, 1.2f));
  EXPECT_GT(Angle(bush.Tf().Rotation(), Quat()), 0.5);
  // This shake comes on top of the one from the hero's entry, and both have to end in the upright
  // pose.
  bush.Find<InteractableBush>()->Shake(Vec3::Right);
  MoveHero({});
  EXPECT_FALSE(InteractableBush::HidesPlayerAt({0, 0, 5}, 1.2f));
  Step(1.2);
  EXPECT_LT(Angle(bush.Tf().Rotation(), Quat()), 0.1);
}

TEST_F(Surroundings, ASwordShakesABushInPassing) {
  Wear("Item-Xiphos");
  SceneObject& bush = Spawn("HidingBush", {0, 0, 1.9f});
  Step(1);
  // The bush has to be exactly upright first, so that the turn seen below can come from the swing
  // alone.
  ASSERT_EQ(bush.Tf().Rotation(), Quat());
  Tap(LightAttack);
  EXPECT_TRUE(StepUntil([&] { return Angle(bush.Tf().Rotation(), Quat()) > 1; }, 1));
  EXPECT_FALSE(InteractableBush::HidesPlayerAt({0, 0, 1.9f}, 1.2f)) << "it was the blade, not the hero";
}

TEST_F(Surroundings, AnArrowShakesABushAndFliesOn) {
  Wear("Item-HuntingBow");
  SceneObject& bush = Spawn("HidingBush", {0, 0, 3});
  const Health& behind = Dummy({0, 0, 5});
  Step(1);
  Tap(LightAttack);
  EXPECT_TRUE(StepUntil([&] { return Angle(bush.Tf().Rotation(), Quat()) > 1; }, 2));
  // The dummy stands behind the bush in the line of the shot, so it can lose health only if the
  // bush doesn't stop the arrow.
  EXPECT_TRUE(StepUntil([&] { return behind.Value() < 1000; }, 1));
}

TEST_F(Surroundings, RoofsGiveWayWhileSomebodyIsUnderOrBehindThem) {
  const auto stoa = Spawn("Scenery-Stoa", {20, 0, 0}).FindBelow<ReplaceMaterials>();
  Transform& pergola = Spawn("Scenery-Pergola", {-20, 0, 0}).Tf();
  const auto vines = pergola.FindChild("vines")->Find<Renderer>();
  const SceneObject& leaves = pergola.FindChild("leaves")->Children()[0]->Object();
  auto roof = [&] { return stoa->Find<Renderer>()->Materials().at(0)->AssetName(); };
  MoveHero({20, 0.2f, 0});
  EXPECT_EQ(roof(), "see-through");
  MoveHero({-20, 0, -0.6f});
  EXPECT_EQ(roof(), "greybox");
  // The pergola gives way in two manners: the vines' renderer is turned off, while the leaves'
  // whole object becomes inactive. Both must be undone when the hero leaves.
  EXPECT_FALSE(vines->Enabled() || leaves.ActiveInTree());
  MoveHero({});
  EXPECT_TRUE(vines->Enabled() && leaves.ActiveInTree());

  SceneObject& boar = Spawn("Enemy-Boar", {20, 0, 3.8f});
  EXPECT_TRUE(StepUntil([&] { return stoa->IsTransparent(); }, 1));
  // The boar is destroyed where it stands and never walks out, so the roof must also forget
  // somebody who has ceased to exist.
  boar.Destroy();
  EXPECT_TRUE(StepUntil([&] { return !stoa->IsTransparent(); }, 1));
}

TEST(NarrowScreen, SeesAsMuchToTheSidesWithinItsLimits) {
  using namespace NarrowScreenFieldOfView;
  const struct {
    // A 4:3 screen is stretched by 4/3, which makes 16:9 the reference, and a wider one stays at
    // 1. A small screen gets less: none at 2 inches, and 1.5 at 3.9 inches. With 0 inches just the
    // maximum of 1.6 applies, and an aspect of 0 gives 1 instead of a division by zero.
    float Aspect, Inches, Stretch;
  } cases[]{{20.f / 9, 6, 1}, {4.f / 3, 6, 4.f / 3}, {4.f / 3, 2, 1}, {0.5f, 0, 1.6f}, {0.5f, 3.9f, 1.5f}, {0, 6, 1}};
  for (auto one : cases)
    EXPECT_NEAR(Stretch(one.Aspect, one.Inches, DefaultMaxStretch), one.Stretch, 0.001) << one.Aspect;
  // The tangent of the half angle is stretched, not the angle: 2 * atan(tan 20° * 4/3) = 51.8
  // degrees, whereas 40 * 4/3 would be 53.3.
  EXPECT_NEAR(Widen(40, 4.f / 3, 6, DefaultMaxStretch), 51.8, 0.05);
}
}  // namespace
