/*
 * Tests the props' animation components by writing a JSON template to a temporary folder, loading
 * it as an asset and cloning its root into a fresh scene. Each test then steps the game, or
 * evaluates a timeline track by hand, and compares the resulting transforms with positions worked
 * out from the JSON.
 */
#include <gmock/gmock.h>

#include <fstream>

#include "engine/animation/timeline_director.hpp"
#include "game/animation/props/baked_spline_animate.hpp"
#include "game/animation/props/baked_spline_animate_track.hpp"
#include "tests/game/support/game_test.hpp"
#include "tests/support/temp_folder.hpp"

namespace {
struct AnimationProps : testing::Test {
  SceneObject& Made(std::string_view root) {
    std::filesystem::create_directory(Folder.Path / "props");
    // The stream is a temporary, so the file is closed and complete at the end of this statement,
    // before Assets::Open reads the folder.
    std::ofstream(Folder.Path / "props/it.json") << R"({"$type": "Template", "$name": "It", "root": )" << root << "}";
    EXPECT_THAT(Assets::Open(Folder.Path), testing::IsEmpty());
    Scenes::Create("Test", true);
    return Clone(Assets::Load<Template>("It").Result()->Root());
  }
  // Runs while Folder still exists; the scene with the clones is replaced before the assets they
  // came from are dropped.
  void TearDown() override {
    Scenes::Create("Empty", true);
    Assets::DropAll();
  }
  TempFolder Folder;
};

TEST_F(AnimationProps, ACartFollowsItsSplineByItselfAndAsATimelineMixesIt) {
  SceneObject& rail = Made(R"({"position": [0, 5, 0], "components": [
    {"$type": "BakedSpline", "localSpace": true, "path": [[0, 0, 0], [0, 0, 10]]}, {"$type": "TimelineDirector"}],
    "children": [{"name": "cart", "components": [{"$type": "BakedSplineAnimate", "speed": 2}]}]})");
  auto cart = rail.FindBelow<BakedSplineAnimate>();
  GameTest::Step(2);
  // Two seconds at speed 2 make 4 units along z, and the local path is lifted by the rail's height
  // of 5.
  EXPECT_LT(Distance(cart->Tf().Position(), {0, 5, 4}), 0.1f);
  EXPECT_GT(cart->Tf().Up().Z, 0.99f);

  cart->Pause();
  const auto track = Assets::Create<BakedSplineAnimateTrack>("track");
  // At 1.5 the first clip is halfway through easing out and the second halfway through easing in,
  // so the mix is 0.5 * 0.2 + 0.5 * 0.6 = 0.4.
  track->Clips = {{{.Start = 0, .Length = 2, .EaseOut = 1}, 0.2f}, {{.Start = 1, .Length = 2, .EaseIn = 1}, 0.6f}};
  track->Build(*rail.Find<TimelineDirector>(), &cart->Object())->Frame(1.5);
  EXPECT_NEAR(cart->NormalizedTime(), 0.4f, 0.001f);
}

TEST_F(AnimationProps, ABeamComesToPointAtItsTargetAndToReachIt) {
  SceneObject& root = Made(R"({"children": [{"id": "target", "position": [4, 0, 0]}, {"name": "beam", "components": [
    {"$type": "LookAtTarget", "target": "#target", "speed": 20},
    {"$type": "ScaleToTarget", "target": "#target", "speed": 20, "scaler": 0.5}]}]})");
  GameTest::Step(1);
  const Transform& beam = *root.Tf().FindChild("beam");
  EXPECT_GT(beam.Forward().X, 0.999f);
  // The target is 4 units away, and 4 * 0.5 stretches z to 2 while x and y stay 1.
  EXPECT_LT(Distance(beam.LocalScale(), {1, 1, 2}), 0.01f);
}
}  // namespace
