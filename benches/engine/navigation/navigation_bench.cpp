/*
 * Measures three costs of navigation: building one tile from triangles and boxes, gathering a
 * scene's ground for the workers, and a frame in which agents guide character controllers. All
 * places and sizes come from plain arithmetic, so each run meets the same scene. The last
 * benchmark joins two systems by hand: the agent only supplies the next point to steer for, the
 * controller does the walking, and the agent is then pulled along to wherever the body ended up.
 */
#include <benchmark/benchmark.h>

#include "engine/core/workers.hpp"
#include "engine/navigation/nav.hpp"
#include "engine/navigation/nav_agent.hpp"
#include "engine/navigation/nav_piece.hpp"
#include "engine/navigation/tile_builder.hpp"
#include "engine/physics/character_controller.hpp"
#include "engine/physics/physics.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "engine/scene/scene.hpp"
#include "engine/scene/tree_copy.hpp"

static void Box(Scene& scene, Vec3 position, Vec3 size, float turn = 0) {
  auto& object = scene.Create("piece");
  object.Tf().SetPose(position, Quat::Euler(0, turn, 0));
  object.Add<BoxCollider>().SetSize(size);
}

// Hilly ground in triangles of half a metre, with 120 boxes standing about.
static void BuildTile(benchmark::State& state) {
  constexpr int Side = 60;
  std::vector<Vec3> points;
  std::vector<uint32_t> corners;
  for (int z = 0; z <= Side; ++z)
    for (int x = 0; x <= Side; ++x)
      points.push_back({float(x) / 2 - 3, std::sin(float(x) / 9) + std::sin(float(z) / 7), float(z) / 2 - 3});
  for (uint32_t z = 0; z < Side; ++z)
    for (uint32_t x = 0; x < Side; ++x) {
      // The corners of one square: b is next to a in x, c next to it in z, and d lies opposite.
      // The first square has 0, 1, 61 and 62 and gives the triangles 0, 61, 1 and 1, 61, 62, which
      // wind the same way and so face the same side.
      uint32_t a = z * (Side + 1) + x, b = a + 1, c = a + Side + 1, d = c + 1;
      corners.insert(corners.end(), {a, c, b, b, c, d});
    }
  auto mesh = std::make_shared<CollisionMesh>(points, corners, false);
  auto ground = std::make_shared<NavPart>();
  auto add = [&](const Solid& solid) { ground->Ground.push_back({solid, solid.Box(), mesh}); };
  add(Solid::Of(*mesh, {}, Vec3::One));
  // Rows of 11 boxes, 2.2 apart, reach from 0 to 22 and so stay on the ground, which spans -3 to
  // 27.
  for (int i = 0; i < 120; ++i)
    add(Solid::Box({{float(i % 11) * 2.2f, 0, float(i / 11) * 2.2f}, Quat::Euler(0, float(i * 37), 0)},
                   {0.3f + float(i % 3) * 0.2f, 3, 0.4f}));
  NavParts parts{ground};
  for (auto _ : state) benchmark::DoNotOptimize(TileMesh({0, 0}, parts));
}
BENCHMARK(BuildTile)->Unit(benchmark::kMillisecond);

// What a scene of 3,000 colliders costs the main thread before workers take over.
static void CaptureGround(benchmark::State& state) {
  auto scene = Scenes::Create("Town", true);
  for (int i = 0; i < 3000; ++i) Box(*scene, {float(i % 50) * 3, 0, float(i / 50) * 3}, {2, 1, 1}, float(i));
  auto& object = scene->Create("surface", nullptr, false);
  auto& surface = object.Add<NavSurface>();
  TreeCopy::BeginSetUp(object);
  object.SetActive(true);
  for (auto _ : state) {
    auto ready = Nav::Prepare(*scene);
    state.PauseTiming();
    // The workers finish while the clock is stopped; otherwise their jobs could run on into the
    // next iteration and disturb its time.
    Workers::Finish();
    state.ResumeTiming();
  }
  benchmark::DoNotOptimize(surface);
  Scenes::Unload(*scene);
}
BENCHMARK(CaptureGround)->Iterations(5)->Unit(benchmark::kMicrosecond);

// 3,000 pieces of scenery, 60 controllers that move in every frame, and 30 agents that get a new destination in every
// frame and go there.
static void FrameOfPursuit(benchmark::State& state) {
  auto scene = Scenes::Create("Town", true);
  for (int x = 0; x < 8; ++x)
    for (int z = 0; z < 8; ++z) Box(*scene, {float(x * 20 - 70), -0.5f, float(z * 20 - 70)}, {20, 1, 20});
  // Together with the 64 floor plates this makes 3,000 pieces. A height of 1.6 around a centre of
  // 0.8 stands each one on the floor, whose top is at 0.
  for (int i = 0; i < 2936; ++i)
    Box(*scene, {float(i % 54) * 2.9f - 77, 0.8f, float(i / 54) * 2.9f - 77}, {0.4f, 1.6f, 0.7f}, float(i * 37 % 360));
  scene->Create("surface").Add<NavSurface>();
  std::vector<CharacterController*> walkers;
  std::vector<NavAgent*> agents;
  for (int i = 0; i < 60; ++i) {
    auto& object = scene->Create("walker");
    object.Tf().SetPosition({float(i % 8) * 5.8f - 20, 0.02f, float(i / 8) * 5.8f - 20});
    auto& walker = object.Add<CharacterController>();
    walker.SetRadius(0.35f);
    walker.SetHeight(1.8f);
    walker.SetCenter({0, 0.9f, 0});
    walkers.push_back(&walker);
    // Only even walkers get an agent, so the agent of walker i is agents[i / 2].
    if (i % 2) continue;
    auto& agent = scene->Create("agent").Add<NavAgent>();
    agent.Tf().SetPosition(object.Tf().Position());
    agent.Speed = 0;
    agents.push_back(&agent);
  }
  constexpr float Frame = 1 / 60.f;
  int frame = 0;
  auto step = [&] {
    ++frame;
    for (size_t i = 0; i < walkers.size(); ++i) {
      // The division of whole numbers holds a direction for 120 frames, or two seconds, and then
      // turns it by one radian.
      Vec3 way{std::cos(float(i + size_t(frame / 120))), 0, std::sin(float(i + size_t(frame / 120)))};
      if (i % 2 == 0) {
        NavAgent& agent = *agents[i / 2];
        Vec3 body = walkers[i]->Tf().Position();
        agent.Move(body - agent.Tf().Position());
        // For an even i, i * 7 + 11 is odd, so the pursued walker is one without an agent: walker
        // 0 goes after 11, walker 2 after 25.
        agent.SetDestination(walkers[(i * 7 + 11) % 60]->Tf().Position());
        way = Normalized(Flat(agent.SteeringTarget() - body));
      }
      walkers[i]->Move({0, -9.81f * Frame, 0});
      walkers[i]->Move(way * (3 * Frame));
    }
    Physics::Step(Frame);
  };
  // One second goes by untimed, so the first contacts and the first paths aren't measured.
  for (int i = 0; i < 60; ++i) step();
  for (auto _ : state) step();
  Scenes::Unload(*scene);
}
BENCHMARK(FrameOfPursuit)->Unit(benchmark::kMicrosecond);
