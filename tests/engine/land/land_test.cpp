// A small land of two squares: a yard at 2 m, a road that climbs east from it, and wild ground at 9 m all around.
#include "engine/land/land.hpp"

#include <gtest/gtest.h>

#include "engine/assets/assets.hpp"
#include "engine/assets/content_check.hpp"
#include "engine/navigation/nav.hpp"
#include "engine/physics/physics.hpp"
#include "engine/platform/files.hpp"
#include "engine/scene/scene.hpp"
#include "tests/support/temp_folder.hpp"

namespace {
// The floor is one point of width 14, so the yard ends 7 m from [-12, 0]. The road is a shape of
// Land-West but runs on past the seam at x = 0 into Land-East. The Ground template names no
// square; the two scenes add theirs to it.
constexpr std::string_view SmallLand = R"([
  {"$type": "Land", "$name": "Land", "relief": {"base": 9}, "squares": ["Land-West", "Land-East"],
   "covers": [{"name": "grass"}, {"name": "road", "isWay": true}]},
  {"$type": "LandSquare", "$name": "Land-West", "scene": "West", "from": [-24, -24], "to": [0, 24],
   "shapes": [{"kind": "Floor", "line": [[-12, 2, 0]], "width": 14, "rough": 0.3},
              {"kind": "Road", "line": [[-10, 2, 0], [0, 3, 2], [16, 5, 0]], "width": 6, "track": 3, "cover": "road"}],
   "spots": [{"name": "well", "at": [-14, 3], "turn": 90, "room": 3}],
   "scenery": [{"of": ["Pole"], "strewn": {"every": 1.5, "steepest": 90}}]},
  {"$type": "LandSquare", "$name": "Land-East", "scene": "East", "from": [0, -24], "to": [24, 24]},
  {"$type": "Mesh", "$name": "pole", "parts": [{"size": [0.2, 6, 0.2], "at": [0, 3, 0]}]},
  {"$type": "Material", "$name": "plain"},
  {"$type": "Template", "$name": "Pole", "root": {"components": [{"$type": "MeshRenderer", "mesh": "pole"}]}},
  {"$type": "Template", "$name": "Plain", "root": {"components": [{"$type": "ShoreFoam"}]}},
  {"$type": "Template", "$name": "Ground", "root": {"components": [{"$type": "NavSurface"}, {"$type": "SquareGround",
    "soil": "plain", "covers": "plain", "plants": "plain", "floor": "Plain", "wilds": "Plain", "border": "Plain", "foam": "Plain"}]}},
  {"$type": "Scene", "$name": "West", "roots": [{"template": "Ground", "components": [{"$type": "SquareGround", "square": "Land-West"}]}]},
  {"$type": "Scene", "$name": "East", "roots": [{"template": "Ground", "components": [{"$type": "SquareGround", "square": "Land-East"}]}]}])";

class SmallLandTest : public testing::Test {
 protected:
  // Both arguments are pasted between the brackets of a JSON list, so they are items parted by
  // commas, not whole lists. A further call overwrites the files, which lets one test try several
  // scenes.
  void Write(std::string_view roots, std::string_view labels = "") {
    std::filesystem::create_directory(_folder.Path / "land");
    Files::WriteAtomically(_folder.Path / "land/land.json", SmallLand);
    Files::WriteAtomically(
        _folder.Path / "land/things.json",
        fmt::format(R"({{"$type": "Scene", "$name": "Things", "$labels": [{}], "roots": [{}]}})", labels, roots));
  }
  void Open(std::string_view roots = "") {
    Write(roots);
    ASSERT_EQ(Assets::Open(_folder.Path), std::vector<std::string>());
  }
  // Loading takes frames, so this drives the frame loop itself. The limit of 100 keeps a load that
  // never ends from hanging the test.
  static Ptr<Scene> Load(std::string_view name) {
    const auto loading = Assets::LoadScene(name, SceneMode::Added);
    for (int frames = 0; frames < 100 && !loading.IsDone(); ++frames) FrameLoop::Step();
    return loading.Result();
  }
  void TearDown() override {
    Scenes::Create("empty", true);
    Assets::DropAll();
  }

  TempFolder _folder;
};

TEST_F(SmallLandTest, SquaresJoinIntoOneGroundThatNobodyCanLeave) {
  Open();
  Load("West");
  Load("East");
  const auto form = Land::Current()->Form();
  // The ray finds the collider and Height asks the form; they must agree to 2 mm, also 1 cm to
  // either side of the seam at x = 0. The Y of a Vec2 is z in the world.
  for (Vec2 at : {Vec2{-13.3f, 1.6f}, {-12.4f, 1.9f}, {-0.01f, 2.4f}, {0.01f, 2.4f}, {7.7f, 0.2f}, {-12.6f, 9.3f}}) {
    const auto hit = Physics::Ray({at.X, 50, at.Y}, -Vec3::Up);
    ASSERT_TRUE(hit) << at.X;
    EXPECT_NEAR(hit->Point.Y, form->Height(at), 0.002) << at.X;
  }

  NavPath path;
  EXPECT_EQ(Nav::FindPath({-14, 2, 0}, {15, 5, 0}, NavAreas::All, path), PathStatus::Complete);
  // These 24 level rays start 20 m up, above the wild ground, so what they meet is the wall around
  // the land.
  for (float degrees = 0; degrees < 360; degrees += 15) {
    const auto wall = Physics::Ray({-12, 20, 0}, Quat::Euler(0, degrees, 0) * Vec3::Forward, 40);
    ASSERT_TRUE(wall) << degrees;
    EXPECT_NEAR(form->At(FromAbove(wall->Point)).Beyond, Landform::Border, 0.3) << degrees;
  }
}

TEST_F(SmallLandTest, NeitherGroundNorWhatIsStrewnOnItHidesTheYardOrStandsInTheWay) {
  Open();
  const auto form = Land::Current()->Form();
  EXPECT_GT(form->Height({-12, 10}), 8) << "to the north the bank is a cliff";
  EXPECT_LT(form->Height({-12, -10}), 5);

  // Index 0 is the square's only scenery entry. The count makes sure that the loop below has
  // something to check.
  const auto poles = Land::Current()->Squares()[0]->Plan().On(*form).at(0);
  EXPECT_GT(poles.size(), 100u);
  for (auto& pole : poles) {
    const Vec2 at = FromAbove(pole.Position);
    // The well keeps its room of 3 m free, and cover 0 is the grass, so no pole may stand on the
    // road.
    EXPECT_GE(Distance(at, Vec2{-14, 3}), 3);
    EXPECT_EQ(form->At(at).Covers.Shown(), 0);
    // The yard ends at z = -7, and this strip lies just south of it, where poles 6 m high would
    // hide it.
    EXPECT_FALSE((Rect{{-13, -10}, {-11, -7.2f}}).Contains(at)) << "right before the yard";
  }
}

TEST_F(SmallLandTest, RootsOfScenesStandOnIt) {
  Open(R"({"at": "West/well", "position": [0, 0.5, 2]}, {"at": [16, 0, 45, 2]}, {"at": [16, 0], "level": -7},
          {"along": {"line": [[-12, -4], [-12, 5]], "every": 4, "fits": true}})");
  const auto roots = Load("Things")->Roots();
  const auto form = Land::Current()->Form();
  // The well is turned by 90, so 2 m forward from it is 2 m east: x = -14 + 2 = -12, at the height
  // of the well's own place plus 0.5. Four numbers in "at" are x, z, turn and scale, and "level"
  // replaces the height of the ground. The line is 9 m long and takes two pieces of 4 m, each
  // stretched to 4.5 m (4.5 / 4 = 1.125), with centres at -4 + 2.25 = -1.75 and 2.75; so four
  // roots become five.
  const struct {
    Vec3 Position, Forward, Scale;
  } expected[]{{{-12, form->Height({-14, 3}) + 0.5f, 3}, Vec3::Right, Vec3::One},
               {{16, 5, 0}, Normalized(Vec3{1, 0, 1}), Vec3::One * 2},
               {{16, -7, 0}, Vec3::Forward, Vec3::One},
               {{-12, form->Height({-12, -1.75f}), -1.75f}, -Vec3::Right, {1.125f, 1, 1}},
               {{-12, form->Height({-12, 2.75f}), 2.75f}, -Vec3::Right, {1.125f, 1, 1}}};
  ASSERT_EQ(roots.size(), std::size(expected));
  for (size_t i = 0; i < roots.size(); ++i) {
    EXPECT_LT(Distance(roots[i]->Tf().Position(), expected[i].Position), 0.001) << i;
    EXPECT_LT(Distance(roots[i]->Tf().Forward(), expected[i].Forward), 0.001) << i;
    EXPECT_LT(Distance(roots[i]->Tf().LocalScale(), expected[i].Scale), 0.001) << i;
  }
}

TEST_F(SmallLandTest, APlaceThatIsNoneIsToldByName) {
  // Pairs a bad root with a piece of the problem it must cause. The last "at" is well formed but
  // belongs to a child, not to a root.
  const std::pair<std::string_view, std::string_view> cases[]{
      {R"({"at": "West/wall"})", "\"West/wall\", which is no spot"},
      {R"({"at": [3]})", "should be [x, z]"},
      {R"({"strewn": {"every": 2}})", "is strewn in no region"},
      {R"({"children": [{"at": [3, 4]}]})", "\"at\""}};
  for (auto [root, told] : cases) {
    Write(root);
    const auto problems = ContentCheck::Run(_folder.Path).Problems;
    EXPECT_TRUE(std::ranges::any_of(problems, [&](auto& problem) { return problem.contains(told); })) << root;
  }
}

TEST_F(SmallLandTest, APlaceFarFromTheSquaresOfItsSceneIsReported) {
  // Land-West ends at x = 0. A place 8 m beyond it still passes and one 16 m beyond does not,
  // unless the scene also comes with East, whose square holds that point.
  const struct {
    std::string_view Labels, Root;
    bool IsReported;
  } cases[]{{R"("with:West")", R"({"at": [-12, 0]})", false},
            {R"("with:West")", R"({"at": [8, 0]})", false},
            {R"("with:West")", R"({"at": [16, 0]})", true},
            {R"("with:West", "with:East")", R"({"at": [[16, 0], [-12, 0]]})", false}};
  for (auto& one : cases) {
    Write(one.Root, one.Labels);
    const auto problems = ContentCheck::Run(_folder.Path).Problems;
    EXPECT_EQ(
        std::ranges::any_of(problems, [](auto& problem) { return problem.contains("with which its scene comes"); }),
        one.IsReported)
        << one.Labels << one.Root;
  }
}
}  // namespace
