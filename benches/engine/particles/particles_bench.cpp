/*
 * Measures two costs of particles in a frame: moving them on, and turning them into vertices for a
 * camera. Both benchmarks build the same Sparks, whose constructor fills a scene and brings it to
 * a steady state and whose destructor unloads it. Their counters tell how many particles or
 * vertices a measured time stands for.
 */
#include <benchmark/benchmark.h>

#include "engine/camera/camera.hpp"
#include "engine/particles/particle_renderer.hpp"
#include "engine/particles/particle_systems.hpp"
#include "engine/render/camera_drawing.hpp"
#include "engine/scene/scene.hpp"

namespace {
// 5,000 particles in 25 systems. Each second about as many are born, and as many die.
struct Sparks {
  Ptr<Scene> World = Scenes::Create("Sparks", true);
  // The systems belong to objects in World, so these pointers hold only until it is unloaded.
  std::vector<ParticleSystem*> All;
  Sparks() {
    for (int i = 0; i < 25; ++i) {
      auto& object = World->Create("sparks");
      object.Tf().SetPosition({float(i % 5) - 2, float(i / 5) - 2, 12});
      auto& sparks = *All.emplace_back(&object.Add<ParticleSystem>());
      sparks.Main.Space = ParticleSpace::World;
      sparks.Main.StartLifetime = {0.5f, 1.5f};
      sparks.Main.Gravity = 0.5f;
      sparks.Main.Drag = 1;
      // 200 births a second and a mean life of 1 s keep about 200 particles alive in a system,
      // which makes 5,000 in all 25.
      sparks.Emission.RateOverTime = 200;
      sparks.SizeOverLifetime = Curve::Linear(0, 1, 1, 0);
      sparks.ColorOverLifetime = Gradient(Color::White, Color::Clear);
      object.Add<ParticleRenderer>().SetMaterial(Material::Create("particle"));
      // Longer than the longest life of 1.5, so births and deaths are in balance before timing
      // starts.
      sparks.Simulate(3);
    }
    FrameLoop::Step();
  }
  ~Sparks() { Scenes::Unload(*World); }
  double Count() const {
    int count = 0;
    for (auto* system : All) count += system->Count();
    return count;
  }
};
}  // namespace

static void StepParticles(benchmark::State& state) {
  Sparks sparks;
  for (auto _ : state) ParticleSystems::StepAll();
  state.counters["live"] = sparks.Count();
}
BENCHMARK(StepParticles)->Unit(benchmark::kMicrosecond);

static void CollectParticles(benchmark::State& state) {
  Sparks sparks;
  auto& camera = sparks.World->Create("camera").Add<Camera>();
  // Nothing steps the systems here, so each pass collects the same particles.
  for (auto _ : state) benchmark::DoNotOptimize(CameraDrawing::Collect(camera).Vertices.size());
  state.counters["vertices"] = double(CameraDrawing::Collect(camera).Vertices.size());
}
BENCHMARK(CollectParticles)->Unit(benchmark::kMicrosecond);
