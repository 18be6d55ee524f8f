/*
 * Checks figures, which are described by one list of bones and turned into a skeleton, a skinned
 * mesh and a ragdoll, and the poses that move them. Each test writes Beasts, with its own
 * additions, to a temporary folder, opens that folder as assets and spawns a figure from it. It
 * then compares places of bones by name with numbers that follow from the text. The movement tests
 * step the frame loop and watch the feet or the links of the tail.
 */
#include <gtest/gtest.h>

#include <fstream>
#include <set>

#include "engine/animation/aim_rig.hpp"
#include "engine/assets/late_content.hpp"
#include "engine/physics/joints.hpp"
#include "engine/render/skinned_renderer.hpp"
#include "tests/allocations.hpp"
#include "tests/engine/animation/animation_test_support.hpp"
#include "tests/support/temp_folder.hpp"

namespace {
// Items of a JSON list without the outer brackets, so that tests can append more. In the names of
// bones * stands for Left and Right and # for a number: "*Leg#" with repeat 3 gives LeftLeg1 to
// RightLeg3. The Snake extends the Scorpion and removes the legs with null.
constexpr std::string_view Beasts = R"(
  {"$type": "Figure", "$name": "Scorpion", "ragdollLayer": "Default", "paints": {"shell": "#ff0000"},
   "root": {"components": [{"$type": "Animator", "controller": "Moves"}], "children": [{"id": "TailTip", "children": [{"id": "sting"}]}]},
   "bones": {
     "Hips": {"at": [0, 0.4, 0], "mass": 8, "parts": [{"label": "trunk", "paint": "shell", "through": [[0, 0, -0.3, 0.4], [0, 0, 0.3, 0.4]]}]},
     "*Leg#": {"on": "Hips", "repeat": 3, "at": [0.2, 0, 0.2], "step": [0, 0, -0.2], "turn": [0, -30, 0], "fan": [0, 30, 0],
               "leg": [[0.4, 0.3, 0], [0.4, -0.7, 0]], "parts": [{"paint": "shell", "thick": [0.1, 0.02]}]},
     "*Claw": {"on": "Hips", "at": [0.2, 0, 0.3], "parts": [{"label": "claw", "size": [0.1, 0.1, 0.4], "at": [0, 0, 0.2], "paint": "shell"}]},
     "Tail": {"on": "Hips", "at": [0, 0, -0.3], "chain": 12, "link": [0, 0, -0.25], "mass": 1, "parts": [{"paint": "shell", "thick": [0.2, 0.1]}]}},
   "shapes": {"Claws": {"parts": ["claw"], "scale": [1, 1, 2], "shift": [0.1, 0, 0]}}},
  {"$type": "Figure", "$name": "Snake", "$extends": "Scorpion", "paints": {"shell": "#00ff00"}, "without": ["trunk"],
   "root": {"components": [{"$type": "Animator", "controller": "Glides"}]}, "bones": {"*Leg#": null, "Hips": {"at": [0, 0.1, 0]}}},
  {"$type": "AnimatorController", "$name": "Moves", "poses": "Poses", "layers": [{"name": "Base", "entry": "Entry"}, {"name": "Upper", "upperBody": true}],
   "states": {"Entry": {"pose": "walk"}, "None": {"layer": 1}, "Walk": {"length": 0.8, "loop": true, "pose": "walk", "move": {"z": 1}},
              "Threaten": {"pose": "threaten"}}},
  {"$type": "PoseSet", "$name": "Poses", "walks": "ManyLegs", "upperBody": ["*Claw"], "poses": {
    "walk": {"stride": 1},
    "threaten": {"keys": [{"bones": {"RightClaw": [0, 90, 0]}, "feet": {"*Leg1": [0, 0.5, 0]}, "chains": {"Tail": {"rear": 60, "curl": 150}}}]}}},
  {"$type": "AnimatorController", "$name": "Glides", "poses": "Waves",
   "states": {"Entry": {"length": 2, "loop": true, "pose": "glide", "move": {"z": 1}}}},
  {"$type": "PoseSet", "$name": "Waves", "walks": "Slither", "poses": {"glide": {"stride": 1, "keys": [{"chains": {"Tail": {"wave": 25}}}]}}})";

struct FigureTest : testing::Test {
  TempFolder Folder;
  Ptr<Scene> World = Scenes::Create("Test", true);
  SceneObject* Body = nullptr;

  ~FigureTest() override {
    // Objects first, then the last pointer to their scene, then the assets. The temporary folder
    // is a member and goes only after this body.
    Scenes::Unload(*World);
    World = nullptr;
    Assets::DropAll();
  }

  std::vector<std::string> Open(std::string_view more) {
    std::filesystem::create_directories(Folder / "data");
    // The stream is a temporary, so the file is written out and closed at the end of this
    // statement, before Open reads it. The text in more has to begin with a comma.
    std::ofstream(Folder / "data/figures.json") << "[" << Beasts << more << "]";
    return Assets::Open(Folder.Path);
  }
  Animator& Become(std::string figure, std::string_view more = "") {
    EXPECT_EQ(Open(more), std::vector<std::string>());
    Body = Assets::Spawn(std::move(figure)).Result().Get();
    // There is no check for null, so the spawned thing needs an Animator on itself or below.
    return *Body->FindBelow<Animator>();
  }
  Transform* Bone(std::string_view name) const {
    Transform* found = nullptr;
    Body->Walk([&](SceneObject& object) {
      // The walk goes on after a match, so of several objects with one name the last counts. The
      // result is null without a match, and At must not be asked for such a name.
      if (object.Name == name) found = &object.Tf();
    });
    return found;
  }
  Vec3 At(std::string_view name) const { return Bone(name)->Position(); }
  // Looks only at Body itself. Where the figure is a child, as in the template test, the renderer
  // has to be searched below.
  SkinnedRenderer& Skin() const { return *Body->Find<SkinnedRenderer>(); }
};

TEST_F(FigureTest, OneListOfBonesGivesSkeletonSkinAndRagdoll) {
  Become("Scorpion");
  // From the Hips at height 0.4, the second leg starts at x 0.2 and z 0.2 - 0.2 = 0, and its turn
  // is -30 + 30 = 0. Knee and foot add 0.4 + 0.4 to x and 0.3 - 0.7 to the height, which gives (1,
  // 0, 0).
  EXPECT_LT(Distance(At("RightLeg2Foot"), {1, 0, 0}), 0.001f);
  EXPECT_LT(Distance(At("LeftLeg1Foot"), At("RightLeg1Foot") * Vec3{-1, 1, 1}), 0.001f);
  EXPECT_GT(At("LeftLeg1Foot").Z, 0.5f);

  const Mesh& mesh = *Skin().Shape();
  for (uint32_t i = 0; i < mesh.Positions.size(); ++i) {
    ASSERT_LT(Distance(Skin().VertexInWorld(i), mesh.Positions[i]), 0.001f) << "bound where its bone rests";
    ASSERT_TRUE(Skin().WorldBounds().Contains(mesh.Positions[i])) << "also the end of a long tail";
    // A vertex names its bones by index into the renderer's list, not directly.
    const bool isTrunk = Skin().Bones[mesh.Skins[i].Bones[0]].Get() == Bone("Hips");
    ASSERT_TRUE(!isTrunk || Dot(mesh.Normals[i], mesh.Positions[i] - At("Hips")) > 0) << "faces look outwards";
  }

  EXPECT_EQ(Bone("Tail2")->Find<BoneJoint>()->ConnectedTo(), Bone("Tail1")->Find<RigidBody>());
  // The Hips have a mass but nothing to hang on, so no joint. The claws are given no mass in the
  // text and so have no body.
  EXPECT_FALSE(Bone("Hips")->Find<BoneJoint>() || Bone("LeftClaw")->Find<RigidBody>() ||
               Bone("TailTip")->Find<RigidBody>());
}

TEST_F(FigureTest, ItsMeshIsFoundByNameBeforeTheFigureIsRead) {
  EXPECT_EQ(Open(""), std::vector<std::string>());
  EXPECT_EQ(LateContent::Open(Folder.Path), std::vector<std::string>());
  // Asked for before anything is spawned: the mesh's name is the figure's with "-Mesh" added.
  EXPECT_TRUE(Assets::Load<Mesh>("Scorpion-Mesh").Result());
}

TEST_F(FigureTest, ItsBoundsFollowItsRootBoneAndItsSize) {
  Become("Scorpion");
  // A copy, taken before the root bone and the scale are changed.
  const Bounds atRest = Skin().WorldBounds();
  Skin().RootBone->SetPosition({20, 0, 0});
  EXPECT_LT(Distance(Skin().WorldBounds().Center(), {20, 0, 0}), 0.001f);
  Body->Tf().SetLocalScale(Vec3::One * 2);
  EXPECT_NEAR(Skin().WorldBounds().Size().X, 2 * atRest.Size().X, 0.001f);
}

TEST_F(FigureTest, ABlendShapeChangesItsPartsOnBothSides) {
  Become("Scorpion");
  const Mesh::BlendShape& shape = Skin().Shape()->BlendShapes.at(0);
  Bounds claws = Bounds::Nothing();
  for (size_t i = 0; i < shape.Moves.size(); ++i)
    if (shape.Moves[i] != Vec3::Zero) claws = claws.With(Skin().Shape()->Positions[i] + shape.Moves[i]);
  // The right claw's box is x 0.15 to 0.25 and z 0.3 to 0.7. Doubled about its middle, z runs from
  // 0.1 to 0.9, and the shift takes x to 0.35. The left one mirrors this, hence -0.35.
  EXPECT_LT(Distance(claws.Min, {-0.35f, 0.35f, 0.1f}) + Distance(claws.Max, {0.35f, 0.45f, 0.9f}), 0.001f);
}

TEST_F(FigureTest, OneThatExtendsAnotherChangesOnlyWhatItNamesAndCanTakeItsPlace) {
  // Heir stands before Pet, which it extends, and Pet before nothing it needs: Owner's child
  // "figure" is a Scorpion, and Pet puts a Snake in its place under the same id. References by
  // that id have to lead into the Snake.
  Become("Heir", R"(,
    {"$type": "Template", "$name": "Heir", "$extends": "Pet", "root": {}},
    {"$type": "Template", "$name": "Owner", "root": {"components": [{"$type": "AimRig", "target": "#figure/sting", "bones": ["#figure/LeftLeg1"]}],
     "children": [{"id": "figure", "template": "Scorpion"}]}},
    {"$type": "Template", "$name": "Pet", "$extends": "Owner", "root": {"children": [{"id": "figure", "template": "Snake"}]}})");
  EXPECT_EQ(Body->Tf().Children().size(), 1);
  EXPECT_FALSE(Bone("LeftLeg1") || Bone("RightLeg3Foot"));
  // The Hips are at height 0.1; the tail starts 0.3 behind them, and 12 links of 0.25 add 3.
  EXPECT_LT(Distance(At("sting"), {0, 0.1f, -3.3f}), 0.001f);
  EXPECT_EQ(Body->Find<AimRig>()->Target.Get(), Bone("sting"));
  // The Snake has no legs, so the entry stays in the list but leads nowhere.
  EXPECT_FALSE(Body->Find<AimRig>()->Bones.at(0));
  for (Color32 color : Body->FindBelow<SkinnedRenderer>()->Shape()->Colors) ASSERT_TRUE(color.G == 255 && color.R == 0);
}

TEST_F(FigureTest, MistakesAreNamed) {
  // Each text goes into a figure that extends the Scorpion, next to part of the message expected.
  // The bones A and B hang on each other, so neither has a start. Taking away "claw" is a mistake
  // only because the shape "Claws" still uses it.
  const std::pair<std::string_view, std::string_view> cases[]{
      {R"("bones": {"Horn": {"on": "Head"}})", R"(has "Horn" on "Head", which isn't there)"},
      {R"("bones": {"A": {"on": "B"}, "B": {"on": "A"}})", R"(has "A" on "B")"},
      {R"("bones": {"Hips": {"more": [{"paint": "shel"}]}})", R"(has no paint "shel")"},
      {R"("bones": {"Hips": {"more": [{"through": [[0, 0, 0, 1], ["Neck", 0, 0, 0, 1]]}]}})", R"(goes on to "Neck")"},
      {R"("bones": {"Hips": {"more": [{"thick": [1]}]}})", "neither a leg nor a chain"},
      {R"("bones": {"*Leg#": {"leg": [[1, 0, 0]]}})", "needs the ways to its knee and its foot"},
      {R"("without": ["wings"])", R"(has no part "wings")"},
      {R"("without": ["claw"])", R"(has no part "claw" for the shape "Claws")"},
      {R"("bone": {})", R"(has no field "bone")"}};
  for (auto [text, expected] : cases) {
    const auto problems =
        Open(fmt::format(R"(, {{"$type": "Figure", "$name": "Odd", "$extends": "Scorpion", {}}})", text));
    EXPECT_TRUE(!problems.empty() && problems[0].contains(expected)) << text << testing::PrintToString(problems);
    // Without this the next round would open its folder on top of the assets of this one.
    Assets::DropAll();
  }
}

TEST_F(FigureTest, ManyLegsStepInTwoGroupsWithoutSliding) {
  Animator& animator = Become("Scorpion");
  animator.Play("Walk");
  const std::string_view feet[]{"LeftLeg1Foot",  "RightLeg1Foot", "LeftLeg2Foot",
                                "RightLeg2Foot", "LeftLeg3Foot",  "RightLeg3Foot"};
  Vec3 before[6];
  std::set<std::string> liftedTogether;
  for (int frame = 0; frame < 60; ++frame) {
    FrameLoop::Step();
    std::string lifted;
    for (size_t i = 0; i < 6; ++i) {
      const Vec3 now = At(feet[i]);
      // A foot stands if it was on the ground in this frame and the one before. The first frame
      // has nothing to compare with.
      const bool stands = frame > 0 && now.Y < 0.001f && before[i].Y < 0.001f;
      ASSERT_TRUE(!stands || Distance(now, before[i]) < 0.003f) << feet[i];  // while the body moves on by 0.017
      if (now.Y > 0.05f) lifted += std::to_string(i);
      before[i] = now;
    }
    liftedTogether.insert(lifted);
  }
  // The digits are indices into feet: 034 is left 1, right 2, left 3, and 125 the other three. A
  // foot that rose above 0.05 a frame before its group would add another text to the set and fail.
  EXPECT_EQ(liftedTogether, (std::set<std::string>{"", "034", "125"}));

  const long allocations = Allocations();
  // Steps the animator alone, after a second of walking, so that only its own allocations are
  // counted.
  for (int i = 0; i < 60; ++i) animator.Step(1 / 60.f);
  EXPECT_EQ(Allocations(), allocations);
}

TEST_F(FigureTest, NamedBonesFeetAndChainsArePosedMirroredAndLayered) {
  Animator& animator = Become("Scorpion");
  // The sign of the claw's side turns its forward direction into one away from the body; above
  // 0.99 is almost exactly sideways.
  auto pointsOutwards = [&](std::string_view claw) { return Bone(claw)->Forward().X * Sign(At(claw).X) > 0.99f; };
  animator.Play("Threaten");
  FrameLoop::Step();
  EXPECT_TRUE(pointsOutwards("RightClaw") && !pointsOutwards("LeftClaw"));
  EXPECT_TRUE(At("LeftLeg1Foot").Y > 0.6f && At("RightLeg1Foot").Y > 0.6f && At("LeftLeg2Foot").Y < 0.001f);
  EXPECT_TRUE(At("sting").Y > 1 && At("sting").Z > 0.5f) << "over its back";

  // The data has no state of this name; it plays Threaten mirrored, so the left claw turns.
  animator.Play("Threaten 0");
  FrameLoop::Step();
  EXPECT_TRUE(pointsOutwards("LeftClaw") && !pointsOutwards("RightClaw"));

  animator.Play("Entry");
  // Layer 1 is for the upper body, which the pose set limits to the claws. Tail and feet stay with
  // Entry on the base layer.
  animator.Play("Threaten", 1);
  FrameLoop::Step();
  EXPECT_TRUE(pointsOutwards("RightClaw"));
  EXPECT_TRUE(At("sting").Z < -3 && At("LeftLeg1Foot").Y < 0.001f);
}

TEST_F(FigureTest, ASnakeKeepsToItsOwnTrack) {
  Become("Snake");
  std::vector<Vec3> track;
  float widest = 0;
  for (int frame = 0; frame < 240; ++frame) {
    FrameLoop::Step();
    track.push_back(At("Tail1"));
    const Vec3 link = At("Tail5");
    widest = std::max(widest, std::abs(link.X));
    // The point of Tail1's path so far that is nearest to Tail5. The link is 4 * 0.25 = 1 behind,
    // so the path has to grow for about a second before it reaches there, hence the 90 frames of
    // grace.
    const Vec3 nearest = std::ranges::min(track, {}, [&](Vec3 point) { return Distance(point, link); });
    ASSERT_TRUE(frame < 90 || Distance(nearest, link) < 0.04f) << frame << ": " << Distance(nearest, link);
  }
  // A snake that glides straight ahead would keep to its track as well, so it must also swing.
  EXPECT_GT(widest, 0.1f);
}
}  // namespace
