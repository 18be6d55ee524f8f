// Forty people chase one another through two blocks that are loaded inactive, moved and then activated, between gates
// that open and close and crates that stand in their way. PURSUIT_SECONDS=600 makes each of the two runs last ten
// minutes of game time.
#include "engine/core/frame_loop.hpp"
#include "engine/core/random.hpp"
#include "engine/navigation/nav.hpp"
#include "engine/navigation/nav_agent.hpp"
#include "engine/navigation/nav_piece.hpp"
#include "engine/physics/character_controller.hpp"
#include "engine/physics/physics.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "engine/scene/scene.hpp"
#include "engine/scene/tree_copy.hpp"

namespace {
// Splits walking between two objects: the agent finds the way, and the character controller
// carries the body along it, subject to collisions.
struct Chaser : Component {
  std::vector<Chaser*>* All = nullptr;
  Ref<CharacterController> Body;
  Ref<NavAgent> Agent;
  Chaser* Prey = nullptr;
  Vec3 Refuge;
  int Caught = 0, Patience = 0;  // how many it has caught, and the frames until it chooses anew

  // Choosing waits for the first frame because Pursue fills the shared list while it creates the
  // chasers; by then all of them are in it.
  void OnFirstFrame() override {
    Body = Find<CharacterController>();
    Choose();
  }
  void Choose() {  // somebody, or a place to flee to: otherwise all would end in one knot
    Prey = Random::Value() < 0.4f ? (*All)[size_t(Random::Int(0, int(All->size())))] : nullptr;
    Refuge = {Random::Float(-11, 11), 0, Random::Float(-11, 35)};
    Patience = 400;
  }
  void OnFrame() override {
    const float seconds = float(Time::Delta());
    // Gravity times seconds is used as a distance, so the body sinks at a constant speed instead
    // of accelerating. It is enough to hold it to floors and stairs.
    Body->Move(Physics::Gravity() * seconds);
    if (!Agent->IsOnMesh()) return;
    // The body may have been held up by a wall, a crate or another person, so the agent is pulled
    // to where the body really is before it plans.
    Agent->Move(Tf().Position() - Agent->Tf().Position());
    const Vec3 goal = Prey ? Prey->Tf().Position() : Refuge;
    Agent->SetDestination(goal);
    Vec3 way = Flat(Agent->SteeringTarget() - Tf().Position());
    // Beyond 1 m the body walks at 4 m/s; nearer to the target the shorter vector slows it down.
    Body->Move(ClampLength(way, 1) * (4 * seconds));
    const bool isThere = Distance(goal, Tf().Position()) < 1.5f;
    if (isThere && Prey) ++Caught;
    // Reaching the goal or 400 frames without doing so, nearly 7 seconds at 60 frames a second,
    // leads to a new choice.
    if (isThere || --Patience == 0) Choose();
  }
};

struct Gate : Component {  // opens and closes
  double Period = 3;
  void OnFrame() override {
    // Counting frames gives the same phases in both runs. With a period of 3 the gate is open for
    // 3 seconds, then closed for 3.
    const bool isClosed = std::fmod(double(_frames++) / 60, Period * 2) > Period;
    // The obstacle closes the way for planning and the collider for bodies, so both must change
    // together.
    for (auto obstacle : FindAll<NavObstacle>()) obstacle->SetEnabled(isClosed);
    for (auto wall : FindAll<BoxCollider>()) wall->SetEnabled(isClosed);
  }
  int _frames = 0;
};

struct Jumper : Component {  // kicks its crate now and then
  void OnFrame() override {
    if (Random::Value() < 0.01f)
      Find<RigidBody>()->AddForce(Random::InSphere() * 4 + Vec3{0, 3, 0}, ForceMode::VelocityChange);
  }
};

struct PhysicsStepper : Component {
  void OnFrame() override { Physics::Step(float(std::min(Time::Delta(), Time::FixedStep))); }
};

struct Outcome {
  std::vector<Vec3> Places;  // of all people and crates at the end
  int Caught = 0;
  float Lowest = Infinity, Farthest = 0;
};

BoxCollider& Box(Scene& scene, Transform* parent, Vec3 center, Vec3 size) {
  auto& object = scene.Create("box", parent);
  object.Tf().SetLocalPosition(center);
  auto& box = object.Add<BoxCollider>();
  box.SetSize(size);
  return box;
}

// 24 by 24 metres with walls around, pillars, a stair to a stage, and a doorway towards the other block.
Task<Ptr<Scene>> StreamIn(Vec3 place, bool opensToFront) {
  auto block = Scenes::Create("Block");
  auto& root = block->Create("root", nullptr, false);
  Transform* tf = &root.Tf();
  for (float height : {-0.5f, 5.f}) Box(*block, tf, {0, height, 0}, {24, 1, 24});
  for (float side : {-1.f, 1.f}) {
    Box(*block, tf, {side * 12.25f, 2, 0}, {0.5f, 6, 25});
    // Reads as opensToFront == (side > 0): the first block opens towards +z and the second towards
    // -z, so the openings face each other. The two pieces leave 4 m between them.
    if (opensToFront == side > 0) {
      Box(*block, tf, {-7, 2, side * 11.9f}, {10, 6, 0.4f});
      Box(*block, tf, {7, 2, side * 11.9f}, {10, 6, 0.4f});
    } else
      Box(*block, tf, {0, 2, side * 12.25f}, {24, 6, 0.5f});
    for (float x : {-6.f, 0.f, 6.f}) Box(*block, tf, {x, 1.5f, side * 5}, {1, 3, 1});
  }
  for (int step = 0; step < 4; ++step)
    Box(*block, tf, {-9 + float(step) * 0.4f, 0.125f * float(step + 1), 0}, {4, 0.25f * float(step + 1), 6});
  auto& gate = Box(*block, tf, {3, 1, 0}, {0.4f, 2, 8}).Object();
  // The gate's layer is outside the surface's mask below, so its collider isn't built into the
  // ground and the obstacle alone decides whether the way is open.
  gate.SetLayer(5);
  gate.Add<NavObstacle>().Size = {0.4f, 2, 8};
  gate.Add<Gate>().Period = opensToFront ? 3 : 4.5;
  root.Add<NavSurface>().Layers = Layers::Mask({"Default"});
  tf->SetPosition(place);
  TreeCopy::BeginSetUp(root);
  root.SetActive(true);
  // The ground is prepared before EndSetUp wakes the block, so it is there as soon as the block
  // is.
  co_await Nav::Prepare(*block);
  TreeCopy::EndSetUp(root);
  co_return block;
}

Outcome Pursue(double seconds) {
  // Both runs start from the same seed; without it their outcomes could not be compared.
  Random::Seed(7);
  auto scene = Scenes::Create("World", true);
  auto first = StreamIn({0, 0, 0}, true), second = StreamIn({0, 0, 24}, false);
  FrameLoop::Step();
  scene->Create("physics").Add<PhysicsStepper>();

  std::vector<Transform*> moving;
  std::vector<Chaser*> chasers;
  for (int i = 0; i < 40; ++i) {
    auto& object = scene->Create("chaser");
    object.Tf().SetPosition({float(i % 5) * 2 - 4, 0.1f, float(i / 5) * 4.f - 3});
    auto& body = object.Add<CharacterController>();
    body.SetRadius(0.3f);
    body.SetHeight(1.8f);
    body.SetCenter({0, 0.9f, 0});
    auto& agent = scene->Create("agent").Add<NavAgent>();
    agent.Tf().SetPosition(object.Tf().Position());
    agent.Speed = 0;
    auto& chaser = object.Add<Chaser>();
    chaser.All = &chasers;
    chaser.Agent = &agent;
    chasers.push_back(&chaser);
    moving.push_back(&object.Tf());
  }
  for (int i = 0; i < 12; ++i) {
    auto& crate = Box(*scene, nullptr, {float(i % 3) * 4 - 4.5f, 2, float(i / 3) * 9}, {0.6f, 0.6f, 0.6f}).Object();
    crate.SetLayer(4);
    crate.Add<RigidBody>().SetMass(20);
    crate.Add<Jumper>();
    moving.push_back(&crate.Tf());
  }

  Outcome outcome;
  for (int frame = 0; frame < int(seconds * 60); ++frame) {
    FrameLoop::Step();
    for (auto* one : moving) {
      Vec3 at = one->Position();
      outcome.Lowest = std::min(outcome.Lowest, at.Y);
      // The two blocks span z from -12 to 36. Measured from the middle at 12 and reduced by 12,
      // their far ends come to 12, the same limit as for x.
      outcome.Farthest = std::max({outcome.Farthest, std::abs(at.X), std::abs(at.Z - 12) - 12});
    }
  }
  for (auto* one : moving) outcome.Places.push_back(one->Position());
  for (auto* one : chasers) outcome.Caught += one->Caught;
  Scenes::Unload(*first.Result());
  Scenes::Unload(*second.Result());
  Scenes::Unload(*scene);
  for (int i = 0; i < 3; ++i) FrameLoop::Step();
  return outcome;
}
}  // namespace

TEST(Pursuit, NobodyLeavesTheWorldAndTwoRunsEndTheSame) {
  const char* wanted = std::getenv("PURSUIT_SECONDS");
  const double seconds = wanted ? std::atof(wanted) : 15;
  Outcome first = Pursue(seconds), second = Pursue(seconds);
  EXPECT_GT(first.Lowest, -0.1f);
  EXPECT_LT(first.Farthest, 12.1f);
  // Guards against an empty success: people must have spread out, and below they must average more
  // than one catch a second.
  EXPECT_GT(first.Farthest, 8);
  EXPECT_GT(first.Caught, int(seconds));
  EXPECT_EQ(first.Caught, second.Caught);
  // Positions are compared exactly, so any dependence on real time or on unordered work would show
  // up here.
  EXPECT_EQ(first.Places, second.Places);
  FrameLoop::End();
}
