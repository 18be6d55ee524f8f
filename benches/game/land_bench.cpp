// The hero is carried along every road of the world, at 21 metres a second, while squares are loaded and unloaded.
#include <benchmark/benchmark.h>

#include <thread>

#include "benches/game/counting_port.hpp"
#include "benches/game/frame_times.hpp"
#include "benches/game/whole_game.hpp"
#include "engine/assets/assets.hpp"
#include "engine/land/land.hpp"
#include "engine/render/rendering.hpp"
#include "game/combat/health/health.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/world/air/fog_volume_system.hpp"
#include "game/world/travel/debug_teleport_point.hpp"

namespace {
// Returns the name of the fog that has the largest share at this place ("Fog-Village"), or "Sea" if there is none.
std::string RegionAt(Vec3 place) {
  std::string name = "Sea";
  float most = 0;
  FogVolumeSystem::EachShareAt(place, [&](const FogVolume& volume, float share) {
    if (share <= most || !volume.FogVolumeData) return;
    most = share;
    name = volume.FogVolumeData->AssetName();
  });
  return name;
}

void CrossingTheSquares(benchmark::State& state) {
  constexpr float Stride = 0.35f;
  constexpr auto Pause = std::chrono::milliseconds(4);  // in which workers go on, as while a frame waits for the screen
  auto counting = std::make_unique<CountingPort>();
  CountingPort& port = *counting;
  WholeGame game("content", ProjectContext::Start::AtOnce);
  Render::SetPort(std::move(counting));
  Assets::LoadScene("Start", SceneMode::Alone);
  WholeGame::StepUntil([] { return bool(Facade::Player); });
  Facade::Player->Health()->SetImmortal(true);

  FrameTimes times;
  std::vector<double> megabytes;  // after each round
  for (auto _ : state) {
    for (const LandShape& road : Land::Current()->Form()->Shapes()) {
      if (road.Kind != ShapeKind::Road) continue;
      FrameLoop::SetRepeatable(true);
      port.Place.clear();
      if (Distance(Facade::Player->Tf().Position(), road.Line.front()) > 20)
        WholeGame::StepUntil([journey = DebugTeleportPoint::TeleportTo(road.Line.front())] { return journey.Done(); });
      FrameLoop::SetRepeatable(false);
      Vec3 place = road.Line.front();
      for (Vec3 corner : road.Line)
        while (place != corner) {
          place = MoveTowards(place, corner, Stride);
          Facade::Player->Mover().Warp(place);
          port.Place = RegionAt(place);
          times.Step();
          std::this_thread::sleep_for(Pause);
        }
    }
    megabytes.push_back(MegabytesInUse());
  }
  times.Report(state);
  constexpr double MostGrowth = 1.02;
  Limits memory;
  memory.Add("MB after the last round", megabytes.back(), megabytes.front() * MostGrowth);
  port.Report(state, memory);
  Render::SetPort(nullptr);
}
BENCHMARK(CrossingTheSquares)->Iterations(2)->Unit(benchmark::kSecond);
}  // namespace
