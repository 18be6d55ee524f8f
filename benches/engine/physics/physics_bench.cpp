/*
 * Measures physics in a town of 3,000 boxes: steps with walkers or falling props, rays and sweeps,
 * and the coming and going of the town itself. Town builds the boxes, Crowd places controllers
 * among them, and Walk has to be called before each step to move these. Each benchmark unloads its
 * scenes at the end, so that the next one doesn't find their colliders.
 */
#include <benchmark/benchmark.h>

#include "engine/physics/character_controller.hpp"
#include "engine/physics/physics.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "engine/scene/scene.hpp"

// A streamed part of the world: 3,000 boxes, which are a floor, scenery on it, and a trigger here and there.
static Ptr<Scene> Town(bool alone = true) {
  auto scene = Scenes::Create("Town", alone);
  auto box = [&](Vec3 position, Vec3 size, float turn) -> BoxCollider& {
    auto& object = scene->Create("piece");
    object.Tf().SetPose(position, Quat::Euler(0, turn, 0));
    auto& made = object.Add<BoxCollider>();
    made.SetSize(size);
    return made;
  };
  // A hundred plates of 20 by 20 cover -100 to 100 in both directions with their tops at 0. The
  // 2,800 pieces of scenery and 100 triggers below bring the number to 3,000.
  for (int x = 0; x < 10; ++x)
    for (int z = 0; z < 10; ++z) box({float(x * 20 - 90), -0.5f, float(z * 20 - 90)}, {20, 1, 20}, 0);
  for (int i = 0; i < 2800; ++i)
    box({float(i % 53) * 3.7f - 96, 0.8f, float(i / 53) * 3.7f - 96}, {0.8f, 1.6f, 1.2f}, float(i * 37 % 360));
  for (int i = 0; i < 100; ++i)
    box({float(i % 10) * 19.f - 88, 1, float(i / 10) * 19.f - 88}, {6, 2, 6}, 0).SetTrigger(true);
  return scene;
}

// Sets walkers down eight to a row, 7.4 apart and just above the floor. The scene keeps the
// controllers, so the pointers must not be used after it is unloaded.
static std::vector<CharacterController*> Crowd(Scene& scene, int count) {
  std::vector<CharacterController*> all;
  for (int i = 0; i < count; ++i) {
    auto& object = scene.Create("walker");
    object.Tf().SetPosition({float(i % 8) * 7.4f - 29, 0.01f, float(i / 8) * 7.4f - 29});
    auto& walker = object.Add<CharacterController>();
    walker.SetRadius(0.35f);
    walker.SetHeight(1.8f);
    walker.SetCenter({0, 0.9f, 0});
    all.push_back(&walker);
  }
  return all;
}

// Walker i sets out at an angle of i radians and turns by one more every 120 frames, as the
// division is one of whole numbers. Falling and walking are separate moves, so each walker costs
// two calls of Move in a frame.
static void Walk(const std::vector<CharacterController*>& crowd, int frame) {
  constexpr float Frame = 1 / 60.f;
  for (size_t i = 0; i < crowd.size(); ++i) {
    const float turn = float(i) + float(frame / 120);
    crowd[i]->Move({0, -9.81f * Frame, 0});
    crowd[i]->Move(Vec3{std::cos(turn), 0, std::sin(turn)} * (3 * Frame));
  }
}

static void StepWithWalkers(benchmark::State& state) {
  auto scene = Town();
  auto crowd = Crowd(*scene, int(state.range(0)));
  int frame = 0;
  // A second goes by untimed, so the first step over the new colliders and the landing of the
  // walkers aren't measured.
  for (; frame < 60; ++frame) {
    Walk(crowd, frame);
    Physics::Step(1 / 60.f);
  }
  for (auto _ : state) {
    Walk(crowd, ++frame);
    Physics::Step(1 / 60.f);
  }
  Scenes::Unload(*scene);
}
// Without walkers the time is that of the step over the bare town, which shows how much the 60
// walkers add.
BENCHMARK(StepWithWalkers)->Arg(0)->Arg(60)->Unit(benchmark::kMicrosecond);

static void StepWithFallingProps(benchmark::State& state) {
  auto scene = Town();
  for (int i = 0; i < 100; ++i) {
    auto& object = scene->Create("prop");
    object.Tf().SetPosition({float(i % 10) * 3 - 15, 3 + float(i % 7), float(i / 10) * 3 - 15});
    object.Add<BoxCollider>().SetSize({0.4f, 0.3f, 0.5f});
    object.Add<RigidBody>();
  }
  std::vector<Ref<RigidBody>> bodies = Scenes::FindAll<RigidBody>();
  for (auto _ : state) {
    // Bodies at rest may fall asleep and then cost next to nothing; waking them keeps all 100 in
    // the work of every step.
    for (auto& body : bodies) body->Wake();
    Physics::Step(1 / 60.f);
  }
  Scenes::Unload(*scene);
}
BENCHMARK(StepWithFallingProps)->Unit(benchmark::kMicrosecond);

static void Casts(benchmark::State& state) {
  auto scene = Town();
  int i = 0;
  for (auto _ : state) {
    // Start and direction repeat after 360 casts, since 40 divides 360. The starts lie at a height
    // of 1.2, below the scenery's top at 1.6, so the casts can hit it.
    const float turn = float(++i % 360);
    const Vec3 from{float(i % 40) - 20, 1.2f, 0}, direction{std::cos(turn), 0, std::sin(turn)};
    if (state.range(0) == 0)
      benchmark::DoNotOptimize(Physics::Ray(from, direction, 30));
    else
      benchmark::DoNotOptimize(Physics::Sweep(Shape::Sphere(0.3f), from, direction, 30));
  }
  Scenes::Unload(*scene);
}
BENCHMARK(Casts)->ArgName("swept")->Arg(0)->Arg(1);

// A part of the world is loaded and unloaded, with the first step in between.
static void LoadAndUnload(benchmark::State& state) {
  // This scene stays while the town comes and goes beside it, which is why the town is built with
  // false. Each load thus meets a world that already has a controller in it.
  auto lasting = Scenes::Create("Lasting", true);
  lasting->Create("hero").Add<CharacterController>();
  for (auto _ : state) {
    auto scene = Town(false);
    Physics::Step(1 / 60.f);
    Scenes::Unload(*scene);
  }
  Scenes::Unload(*lasting);
}
BENCHMARK(LoadAndUnload)->Unit(benchmark::kMillisecond);
