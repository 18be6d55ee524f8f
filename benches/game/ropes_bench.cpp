// What ropes and awake rope bridges add to a frame: compare with the run that has none.
#include <benchmark/benchmark.h>

#include "benches/game/frame_times.hpp"
#include "benches/game/whole_game.hpp"
#include "engine/assets/assets.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

namespace {
void BridgesAndRopes(benchmark::State& state) {
  constexpr size_t Frames = 600;
  WholeGame game("content", ProjectContext::Start::AtOnce);
  Assets::LoadScene("Start", SceneMode::Alone);
  WholeGame::StepUntil([] { return bool(Facade::Player); });
  for (int i = 0; i < state.range(0); ++i) {
    const Vec3 overhead = Facade::Player->Tf().Position() + Vec3{4.f * float(i - 5), 12, 0};
    Assets::Spawn("RopeBridge", Place::At(overhead)).Detach();
    Assets::Spawn("Rope", Place::At(overhead + Vec3::Up * 4)).Detach();
  }
  for (size_t i = 0; i < Frames; ++i) FrameLoop::Step();  // until the world has loaded and the wind is up

  FrameTimes times;
  for (auto _ : state)
    while (times.Count() < Frames) times.Step();
  times.Report(state);
}
BENCHMARK(BridgesAndRopes)->ArgName("each")->Arg(0)->Arg(10)->Iterations(1)->Unit(benchmark::kMillisecond);
}  // namespace
