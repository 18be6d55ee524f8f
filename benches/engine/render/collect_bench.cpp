/*
 * Measures how long a camera takes to collect what it sees in a grid of 2,000 or 10,000 things.
 * One of the settings also moves some of them before each pass, so the cost of changed places can
 * be told from that of a world at rest.
 */
#include <benchmark/benchmark.h>

#include "engine/camera/camera.hpp"
#include "engine/render/camera_drawing.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/scene.hpp"

// Collects what one camera sees of a grid of things. The first argument is the number of things, the second the
// percentage that moves.
static void CollectAndCull(benchmark::State& state) {
  auto scene = Scenes::Create("Collect", true);
  auto& camera = scene->Create("camera").Add<Camera>();
  std::vector<Ptr<Material>> looks;
  for (int i = 0; i < 20; ++i) looks.push_back(Material::Create("lit"));
  std::vector<Transform*> moving;
  for (int i = 0; i < state.range(0); ++i) {
    auto& cube = scene->Create("cube").Add<MeshRenderer>();
    cube.Tf().SetPosition({float(i % 100) * 3 - 150, 0, float(i / 100) * 3 - 150});
    // Every third thing is a sphere, and the 20 materials take turns, so 40 pairs of shape and
    // material occur.
    cube.SetShape(i % 3 ? Meshes::Cube() : Meshes::Sphere());
    cube.SetMaterial(looks[size_t(i) % looks.size()]);
    // Picks the first columns of each row of 100: with 5 percent, columns 0 to 4 move, which makes
    // 500 of 10,000 things.
    if (i % 100 < state.range(1)) moving.push_back(&cube.Tf());
  }
  float step = 0;
  size_t seen = 0;
  for (auto _ : state) {
    step = 0.01f - step;
    for (Transform* place : moving) place->SetLocalPosition(place->LocalPosition() + Vec3::Up * step);
    seen = CameraDrawing::Collect(camera).Visible.size();
  }
  state.counters["seen"] = double(seen);
  Scenes::Unload(*scene);
}
BENCHMARK(CollectAndCull)->Args({2000, 0})->Args({10000, 0})->Args({10000, 5})->Unit(benchmark::kMicrosecond);
