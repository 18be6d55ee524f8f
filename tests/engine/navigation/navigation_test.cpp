/*
 * Builds small worlds of boxes and checks the ground that navigation makes of them, the paths
 * across it and the agents that follow those paths. NavigationTest supplies a scene, builders and
 * a Run that steps game time; BlockTest adds blocks that are set up asleep and woken later, and
 * AgentTest a floor with a wall that forces a detour. Queries may follow directly after a surface
 * is added, but later changes to obstacles are given some frames before they are checked.
 * ProjectSettings::Areas is shared by all tests, so those that change it set it back at their end.
 */
#include "engine/navigation/nav.hpp"

#include <fstream>

#include "engine/assets/assets.hpp"
#include "engine/core/frame_loop.hpp"
#include "engine/navigation/nav_agent.hpp"
#include "engine/navigation/nav_piece.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "engine/scene/project_settings.hpp"
#include "engine/scene/scene.hpp"
#include "engine/scene/tree_copy.hpp"
#include "tests/logged.hpp"
#include "tests/support/temp_folder.hpp"

namespace {
bool Near(Vec3 a, Vec3 b, float within = 0.15f) { return Distance(a, b) < within; }

struct NavigationTest : testing::Test {
  Ptr<Scene> scene = Scenes::Create("Test", true);
  NavPath path;

  ~NavigationTest() override {
    Scenes::Unload(*scene);
    scene = nullptr;
    FrameLoop::Step();
    FrameLoop::Step();
    FrameLoop::End();
  }

  static SceneObject& Object(Scene& in, std::string name, Vec3 at = {}, Transform* parent = nullptr) {
    auto& object = in.Create(std::move(name), parent);
    object.Tf().SetLocalPosition(at);
    return object;
  }
  static void Box(Scene& in, Vec3 center, Vec3 size, Transform* parent = nullptr) {
    Object(in, "box", center, parent).Add<BoxCollider>().SetSize(size);
  }
  // The centre lies half a metre below the wanted top, which fits a thickness of 1. A size with
  // another height would put the surface somewhere else.
  void Floor(Vec3 size = {30, 1, 30}, float top = 0) { Box(*scene, {0, top - 0.5f, 0}, size); }
  NavSurface& Surface() { return Object(*scene, "surface").Add<NavSurface>(); }
  NavAgent& Agent(Vec3 at) { return Object(*scene, "agent", at).Add<NavAgent>(); }

  PathStatus Path(Vec3 from, Vec3 to, AreaMask areas = {}) { return Nav::FindPath(from, to, areas, path); }
  static void Run(double seconds) {
    // The small margin keeps rounding in the summed frame times from adding one more frame when
    // the end is reached almost exactly.
    for (double end = Time::Now() + seconds - 1e-6; Time::Now() < end;) FrameLoop::Step();
  }
};

TEST_F(NavigationTest, GroundIsThereAsSoonAsAnybodyAsks) {
  EXPECT_FALSE(Nav::Nearest({0, 0, 0}, 5));
  Floor();
  Surface();
  // No frame has been stepped since the surface was added, so the query itself has to bring the
  // ground about.
  auto ground = Nav::Nearest({3, 0.5f, 4}, 1);
  ASSERT_TRUE(ground);
  EXPECT_TRUE(Near(*ground, {3, 0, 4}));
  EXPECT_FALSE(Nav::Nearest({3, 2, 4}, 1));
  // The floor ends at x = 15, so a point at 17 is at least 2 m from any ground: a reach of 1 fails
  // and a reach of 3 succeeds.
  EXPECT_FALSE(Nav::Nearest({17, 0, 0}, 1));
  EXPECT_TRUE(Nav::Nearest({17, 0, 0}, 3));
  EXPECT_FALSE(Nav::Nearest({NAN, 0, 0}, 3));
}

TEST_F(NavigationTest, PathsLeadRoundWallsAndUpSteps) {
  Floor();
  // With its centre at z = 3 and a length of 24 it runs from -9 to 15, where the floor ends too.
  // That leaves one way round.
  Box(*scene, {0, 1.5f, 3}, {1, 3, 24});  // a wall; paths lead round its end at z = -9
  // Two stacked boxes form steps with tops at 0.3 and 0.6, so each rise is 0.3.
  Box(*scene, {10, 0.15f, 0}, {4, 0.3f, 4});
  Box(*scene, {10, 0.3f, 0}, {2, 0.6f, 2});
  Box(*scene, {10, 0.5f, 10}, {4, 1, 4});  // too high
  Surface();
  EXPECT_EQ(Path({-5, 0, 5}, {5, 0, 5}), PathStatus::Complete);
  ASSERT_GE(path.Corners.size(), 4);
  // Going from z = 5 to -9 and back is already 28 m, so a path shorter than 25 must have cut
  // through the wall.
  EXPECT_GT(path.Length(), 25);
  for (Vec3 corner : path.Corners)
    EXPECT_FALSE(std::abs(corner.X) < 0.7f && corner.Z > -9) << corner.X << " " << corner.Z;
  EXPECT_EQ(Path({5, 0, 0}, {10, 0.6f, 0}), PathStatus::Complete);
  EXPECT_TRUE(Near(path.Corners.back(), {10, 0.6f, 0}));
  EXPECT_EQ(Path({5, 0, 5}, {10, 1, 10}), PathStatus::Partial);
  EXPECT_FALSE(Nav::Nearest({0, 0, 3}, 0.5f));  // nobody walks inside of things
  EXPECT_FALSE(Nav::Nearest({10, 0, 10}, 0.5f));

  auto blocked = Nav::BlockedAt({-5, 0, 5}, {5, 0, 5});
  ASSERT_TRUE(blocked);
  // The wall's face is at x = -0.5; walkable ground is expected to end about 0.4 m before it, to
  // leave room for a body.
  EXPECT_NEAR(blocked->X, -0.9f, 0.3f);
  EXPECT_FALSE(Nav::BlockedAt({-5, 0, 5}, {-5, 0, -10}));
}

TEST_F(NavigationTest, AreasCanBeLeftOutAndUnknownOnesChangeNothing) {
  Floor();
  EXPECT_EQ(NavAreas::Index("Marsh"), -1);
  // An unknown name gives index -1, and leaving that out must return the mask unchanged instead of
  // shifting by a negative number.
  EXPECT_EQ(NavAreas::All.Without(NavAreas::Index("Marsh")), NavAreas::All);
  ProjectSettings::Areas = {"Walkable", "Not Walkable", "Jump", "DeepWater"};
  auto& water = Object(*scene, "water").Add<NavAreaVolume>();
  // The volume is longer than the floor is deep, so the water covers x from -3 to 3 from edge to
  // edge and cannot be walked round.
  water.Size = {6, 2, 60};
  water.Area = Name("DeepWater");
  Surface();
  AreaMask dry = NavAreas::All.Without(NavAreas::Index("DeepWater"));
  // DeepWater has index 3, and 1 << 3 is 8, so every bit but that one stays set.
  EXPECT_EQ(dry.Bits, ~8u);
  EXPECT_TRUE(Nav::Nearest({0, 0, 0}, 1));
  EXPECT_FALSE(Nav::Nearest({0, 0, 0}, 1, dry));
  EXPECT_EQ(Path({-10, 0, 0}, {10, 0, 0}), PathStatus::Complete);
  EXPECT_EQ(Path({-10, 0, 0}, {10, 0, 0}, dry), PathStatus::Partial);

  auto& agent = Agent({-10, 0, 0});
  EXPECT_TRUE(agent.SetDestination({10, 0, 0}));
  EXPECT_GT(agent.RemainingDistance(), 19);
  agent.Areas = dry;
  // The new mask takes effect without another SetDestination: the path now ends at the water's
  // edge near x = -3, about 7 m from the agent, instead of 20 m away.
  EXPECT_LT(agent.RemainingDistance(), 8);
  ProjectSettings::Areas = {"Walkable"};
}

TEST_F(NavigationTest, LoadedScenesBringTheirGround) {
  TempFolder folder;
  std::filesystem::create_directory(folder / "scenes");
  // The stream is a temporary that closes at the end of this statement, so the file is complete
  // before Assets::Open reads the folder.
  std::ofstream(folder / "scenes/yard.json") << R"({"$type": "Scene", "$name": "Yard", "roots": [
    {"name": "floor", "position": [0, -0.5, 0], "components": [{"$type": "BoxCollider", "size": [30, 1, 30]}]},
    {"name": "ground", "components": [{"$type": "NavSurface"}]},
    {"name": "pool", "components": [{"$type": "NavAreaVolume", "size": [4, 2, 4], "area": "Not Walkable"}]}]})";
  ProjectSettings::Areas = {"Walkable", "Not Walkable"};
  EXPECT_EQ(Assets::Open(folder.Path), std::vector<std::string>());
  auto yard = Assets::LoadScene("Yard", SceneMode::Added);
  Run(0.1);
  ASSERT_TRUE(yard.IsDone());
  EXPECT_TRUE(Nav::Nearest({5, 0, 5}, 0.5f));
  // The pool covers 2 m to each side of the origin, so a reach of 1 cannot get out of it.
  EXPECT_FALSE(Nav::Nearest({0, 0, 0}, 1));
  Scenes::Unload(*yard.Result());
  Assets::DropAll();
  ProjectSettings::Areas = {"Walkable"};
}

// A block as dungeons load it: inactive, at the origin, and moved before its roots wake.
struct BlockTest : NavigationTest {
  // Leaves the block between BeginSetUp and EndSetUp: active and in its final place, but not
  // awake. Tests call Wake when its ground should begin to count.
  Ptr<Scene> Block(Vec3 place) {
    auto block = Scenes::Create("Block");
    auto& root = block->Create("root", nullptr, false);
    Box(*block, {0, -0.5f, 0}, {20, 1, 20}, &root.Tf());
    for (float side : {-1.f, 1.f}) {  // walls at both ends with doorways in the middle
      // Each wall piece spans x from 1.5 to 10, or the mirror image, which leaves a doorway 3 m
      // wide around x = 0.
      Box(*block, {5.75f, 1.5f, side * 9.75f}, {8.5f, 3, 0.5f}, &root.Tf());
      Box(*block, {-5.75f, 1.5f, side * 9.75f}, {8.5f, 3, 0.5f}, &root.Tf());
    }
    root.Add<NavSurface>();
    root.Tf().SetPosition(place);
    TreeCopy::BeginSetUp(root);
    root.SetActive(true);
    return block;
  }
  static void Wake(Scene& block) {
    for (auto root : block.Roots()) TreeCopy::EndSetUp(*root);
  }
};

TEST_F(BlockTest, ATileWhoseBuildingWasGivenUpIsBuiltAgain) {
  auto block = Block({0, 0, 0});
  Wake(*block);
  ASSERT_TRUE(Nav::Nearest({5, 0, 5}, 0.5f));
  Object(*block, "rock", {5, 1, 5}).Add<NavObstacle>().Size = {3, 2, 3};
  // The loop ends one frame after the rock appeared. The frames run afterwards must still cut the
  // rock out of the ground, even if that work was interrupted.
  FrameLoop::Step();
  FrameLoop::End();
  Run(0.25);
  EXPECT_FALSE(Nav::Nearest({5, 0, 5}, 0.5f));
  Scenes::Unload(*block);
}

TEST_F(BlockTest, TwoBlocksJoinAtTheirDoorwayWhichAnObstacleCloses) {
  // The first block ends at z = 10 where the second begins, so their doorways meet there. The gate
  // is 4 m wide and covers the opening completely.
  auto first = Block({0, 0, 0}), second = Block({0, 0, 20});
  auto& gate = Object(*second, "gate", {0, 1, 10}).Add<NavObstacle>();
  gate.Size = {4, 2, 1};
  gate.SetEnabled(false);
  auto ready = Nav::Prepare(*first), readyToo = Nav::Prepare(*second);
  FrameLoop::Step();
  ASSERT_TRUE(ready.Done() && readyToo.Done());
  // Preparing has finished, yet the ground must stay hidden until the block is woken.
  EXPECT_FALSE(Nav::Nearest({0, 0, 0}, 1));
  Wake(*first);
  EXPECT_EQ(Path({-5, 0, 0}, {0, 0, 9}), PathStatus::Complete);
  Wake(*second);
  EXPECT_EQ(Path({-5, 0, 0}, {-5, 0, 20}), PathStatus::Complete);
  // The way through the doorway is a little over 21 m, so this also rules out a needless detour.
  EXPECT_LT(path.Length(), 25);

  gate.SetEnabled(true);
  Run(0.25);
  EXPECT_EQ(Path({-5, 0, 0}, {-5, 0, 20}), PathStatus::Partial);
  // Moving an obstacle has to free the ground it leaves as well as close the ground it reaches;
  // the next checks cover both directions.
  gate.Tf().SetPosition({0, 1, 100});  // carried away
  Run(0.25);
  EXPECT_EQ(Path({-5, 0, 0}, {-5, 0, 20}), PathStatus::Complete);
  gate.Tf().SetPosition({0, 1, 10});
  Run(0.25);
  EXPECT_EQ(Path({-5, 0, 0}, {-5, 0, 20}), PathStatus::Partial);
  gate.SetEnabled(false);
  Run(0.25);
  EXPECT_EQ(Path({-5, 0, 0}, {-5, 0, 20}), PathStatus::Complete);

  Scenes::Unload(*second);
  Run(0.25);
  EXPECT_FALSE(Nav::Nearest({0, 0, 25}, 2));
  EXPECT_TRUE(Nav::Nearest({0, 0, 5}, 2));
  Scenes::Unload(*first);
}

TEST_F(BlockTest, LinksCrossGapsBothWaysOrOne) {
  // The second floor starts at z = 12 and the first ends at 10, so a gap of 2 m separates them.
  // The link at z = 11 spans it from 9 to 13.
  auto first = Block({0, 0, 0}), second = Block({0, 0, 22});
  Wake(*first);
  Wake(*second);
  EXPECT_EQ(Path({0, 0, 0}, {0, 0, 20}), PathStatus::Partial);
  auto& object = Object(*first, "link", {0, 0, 11});
  // The object stays inactive while the link is filled in, so that it is enabled with its ends and
  // width already set.
  object.SetActive(false);
  auto& link = object.Add<NavLink>();
  link.Start = {0, 0, -2};
  link.End = {0, 0, 2};
  link.Width = 2;
  object.SetActive(true);
  EXPECT_EQ(Path({0, 0, 0}, {0, 0, 20}), PathStatus::Complete);
  EXPECT_EQ(Path({0, 0, 20}, {0, 0, 0}), PathStatus::Complete);
  // The link reaches 1 m to each side, so a path at x = 0.6 can cross straight: 10 m, with 0.2 to
  // spare. An incomplete path counts as 99 and fails.
  EXPECT_LT(Nav::FindPath({0.6f, 0, 5}, {0.6f, 0, 15}, {}, path) == PathStatus::Complete ? path.Length() : 99, 10.2f);

  auto& planner = Agent({0, 0, 5});
  // Without speed the agent plans but stays at z = 5, so the link lies ahead of it and is not yet
  // the current one.
  planner.Speed = 0;
  planner.SetDestination({0, 0, 20});
  ASSERT_TRUE(planner.NextLink().IsValid);
  EXPECT_FALSE(planner.CurrentLink().IsValid);
  EXPECT_NEAR(planner.NextLink().Start.Z, 9, 0.3f);
  EXPECT_TRUE(planner.Warp(planner.NextLink().End));
  EXPECT_FALSE(planner.HasPath());

  auto& walker = Agent({0, 0, 5});
  // An agent that doesn't cross links itself waits at the near end, around z = 9, until
  // CompleteLink tells it that the crossing is done.
  walker.CrossesLinks = false;
  walker.SetDestination({0, 0, 20});
  Run(3);
  EXPECT_TRUE(walker.CurrentLink().IsValid);
  EXPECT_LT(walker.Tf().Position().Z, 9.3f);
  walker.CompleteLink();
  Run(4);
  EXPECT_TRUE(Near(walker.Tf().Position(), {0, 0, 20}));
  walker.CrossesLinks = true;
  walker.SetDestination({0, 0, 5});
  Run(7);
  EXPECT_TRUE(Near(walker.Tf().Position(), {0, 0, 5}));

  // The direction is changed while the link is off, and holds once it is switched on again.
  link.SetEnabled(false);
  link.IsTwoWay = false;
  link.SetEnabled(true);
  EXPECT_EQ(Path({0, 0, 0}, {0, 0, 20}), PathStatus::Complete);
  EXPECT_EQ(Path({0, 0, 20}, {0, 0, 0}), PathStatus::Partial);
  Scenes::Unload(*first);
  Scenes::Unload(*second);
}

struct AgentTest : NavigationTest {
  AgentTest() {
    Floor();
    Box(*scene, {0, 1.5f, 3}, {1, 3, 24});
    Surface();
  }
};

TEST_F(AgentTest, APlannerIsDraggedRoundACornerAndSteersCornerByCorner) {
  auto& agent = Agent({-5, 0, 5});
  // Speed and turning are zero, so the agent just plans. The loop below moves a separate body by 5
  // cm a frame and drags the agent after it; 1000 frames allow 50 m for a way of about 30.
  agent.Speed = agent.AngularSpeed = 0;
  agent.IsStopped = true;
  ASSERT_TRUE(agent.SetDestination({5, 0, 5}));
  ASSERT_TRUE(agent.HasPath());
  Vec3 body = agent.Tf().Position(), corner = agent.SteeringTarget();
  std::vector<Vec3> corners{corner};
  for (int frame = 0; frame < 1000 && Distance(body, {5, 0, 5}) > 0.2f; ++frame) {
    body = MoveTowards(body, agent.SteeringTarget(), 0.05f);
    agent.Move(body - agent.Tf().Position());
    FrameLoop::Step();
    // std::exchange stores the new target and returns the old one, so this measures how far the
    // target jumped. Shifts up to half a metre don't count as a new corner.
    if (Distance(std::exchange(corner, agent.SteeringTarget()), agent.SteeringTarget()) > 0.5f)
      corners.push_back(agent.SteeringTarget());
  }
  EXPECT_TRUE(Near(body, {5, 0, 5}, 0.25f));
  ASSERT_GE(corners.size(), 3);
  EXPECT_LT(corners[0].Z, -9);
  for (size_t i = 1; i < corners.size(); ++i) EXPECT_GT(corners[i].X, corners[i - 1].X);
  EXPECT_TRUE(Near(corners.back(), {5, 0, 5}));
}

TEST_F(AgentTest, ItKeepsItsDestinationUntilItIsResetOrWarped) {
  auto& agent = Agent({-5, 0, 5});
  EXPECT_TRUE(agent.IsOnMesh());
  EXPECT_EQ(agent.Destination(), agent.Tf().Position());
  agent.SetDestination({5, 0.3f, 5});
  agent.SetEnabled(false);
  EXPECT_FALSE(agent.IsOnMesh());
  // A disabled agent refuses a new destination but keeps the old one, which it takes up again when
  // enabled.
  EXPECT_FALSE(agent.SetDestination({0, 0, -11}));
  agent.Tf().SetPosition({-5, 3, -5});  // flying over the ground
  agent.SetEnabled(true);
  EXPECT_TRUE(agent.HasPath());
  EXPECT_TRUE(Near(agent.Destination(), {5, 0, 5}));
  // Beyond the floor the agent loses its mesh and path, but not its destination: back on the
  // ground it has a path again without being asked.
  agent.Tf().SetPosition({-5, 0, 50});
  EXPECT_FALSE(agent.IsOnMesh());
  EXPECT_FALSE(agent.HasPath());
  agent.Tf().SetPosition({-5, 0, 5});
  EXPECT_TRUE(agent.HasPath());

  // A warp to a place without ground changes nothing. One that succeeds puts the agent on the
  // ground and forgets the destination.
  EXPECT_FALSE(agent.Warp({0, 0, 100}));
  EXPECT_TRUE(agent.HasPath());
  EXPECT_TRUE(agent.Warp({-3, 0.4f, 3}));
  EXPECT_TRUE(Near(agent.Tf().Position(), {-3, 0, 3}));
  EXPECT_FALSE(agent.HasPath());
  agent.SetDestination({5, 0, 5});
  agent.ResetPath();
  EXPECT_FALSE(agent.HasPath());
  EXPECT_EQ(agent.SteeringTarget(), agent.Tf().Position());
}

TEST_F(AgentTest, ItWalksThereAndFreezesAtOnce) {
  auto& agent = Agent({-5, 0, 5});
  agent.Speed = 2;
  agent.SetDestination({5, 0, 5});
  const float way = agent.RemainingDistance();
  Run(3);
  // At a speed of 2, three seconds cover 6 m; the tolerance leaves room for getting up to speed.
  EXPECT_NEAR(way - agent.RemainingDistance(), 6, 0.5f);
  EXPECT_GT(Dot(agent.Tf().Forward(), Normalized(agent.Velocity)), 0.95f);
  agent.IsStopped = true;
  // Clearing the velocity along with stopping leaves nothing to coast on, so the position can be
  // compared exactly.
  agent.Velocity = {};
  Vec3 frozen = agent.Tf().Position();
  Run(1);
  EXPECT_EQ(agent.Tf().Position(), frozen);
  agent.IsStopped = false;
  // Half of the length is the time for the whole way at a speed of 2. As 6 m are already walked,
  // about 3 seconds remain for starting and braking.
  Run(way / 2);
  EXPECT_TRUE(Near(agent.Tf().Position(), {5, 0, 5}));
  EXPECT_EQ(agent.Velocity, Vec3::Zero);
  agent.StoppingDistance = 2;
  agent.SetDestination({5, 0, -5});
  Run(8);
  EXPECT_NEAR(Distance(agent.Tf().Position(), {5, 0, -5}), 2, 0.1f);
}

TEST_F(AgentTest, BadPiecesAreRefusedWithTheirPath) {
  auto& object = Object(*scene, "pool");
  object.SetActive(false);
  object.Add<NavAreaVolume>().Area = Name("Lava");
  object.SetActive(true);
  auto& far = Object(*scene, "far");
  far.SetActive(false);
  far.Add<NavObstacle>().Size = {1e7f, 1, 1e7f};
  far.SetActive(true);
  EXPECT_TRUE(Nav::Nearest({5, 0, 5}, 1));
  // ElementsAre demands exactly these two errors in this order, each starting from the object's
  // name, while the query above shows that the rest of the ground still works.
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("pool: there is no area \"Lava\""),
                                                 testing::HasSubstr("far: it is larger")));
}
}  // namespace
