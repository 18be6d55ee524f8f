// The world map of a hero who has been everywhere, with 150 pins.
#include <benchmark/benchmark.h>

#include "benches/game/frame_times.hpp"
#include "benches/game/played_game.hpp"
#include "engine/assets/assets.hpp"
#include "engine/camera/screen.hpp"
#include "engine/render/sprite.hpp"
#include "engine/tween/tweens.hpp"
#include "game/save/schema/map/map.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/map/drawing/map_picture.hpp"
#include "game/ui/windows/map/drawing/world_map.hpp"
#include "game/ui/windows/map/layers/reveal_fog_job.hpp"
#include "game/ui/windows/map/window_map.hpp"

namespace {
constexpr RectInt WholeWorld{{-70, -22}, {70, 155}};  // in cells of the fog

struct BenchPin : Entity, IMapIndicator {
  const Vec3 Position{Random::Float(-200, 200), 0, Random::Float(-60, 460)};
  MapIndicatorFlags Flags() const override { return MapIndicatorFlags::Places; }
  Task<Ptr<Sprite>> IconProvider() override { return AssetRef<Sprite>("icon-star").LoadSafe(); }
  Vec3 WorldPosition() const override { return Position; }
};

// Limits: 16 ms for the longest frame of the opening, 0.5 ms that the open map adds to a frame.
void MapOpens(benchmark::State& state) {
  Screen::SetSize({1280, 720});
  PlayedGame game;

  FogOfWarV3& fog = Window_Map::Saved().FogOfWarV3;
  fog.RectsArrayJson =
      fmt::format("{}_{}_{}_{}", WholeWorld.Min.X, WholeWorld.Min.Y, WholeWorld.Max.X, WholeWorld.Max.Y);
  fog.ClearCache();
  std::array<BenchPin, 150> pins;
  for (BenchPin& pin : pins) MapPins::Add(&pin);

  const auto medianOfFrames = [] {
    FrameTimes times;
    while (times.Count() < 300) times.Step();
    return times.Share(0.5);
  };
  for (auto _ : state) {
    const double closed = medianOfFrames();
    FrameTimes opening;
    Tweens::After(Facade::Player.Get(), 0, [] { WindowManager::OpenWindowAsync(WindowOf<Window_Map>).Detach(); });
    while (opening.Count() < 90) opening.Step();
    state.counters["longest_opening_ms"] = opening.Share(1);
    state.counters["closed_ms"] = closed;
    state.counters["open_ms"] = medianOfFrames();
  }
}
BENCHMARK(MapOpens)->Iterations(1)->Unit(benchmark::kMillisecond);

void MapRevealsTheWholeWorld(benchmark::State& state) {  // limit: 20 ms
  RevealFogJob job;
  job.CellRects = {WholeWorld};
  job.Frame = {.WorldAnchor = {0, 0, 200}, .PPU = 12};
  job.FogTextureWidth = 128;
  job.FogTextureHeight = 160;
  job.ContentRectSize = Vec2{512, 640} * job.Frame.PPU;
  for (auto _ : state) benchmark::DoNotOptimize(job.Execute());
}
BENCHMARK(MapRevealsTheWholeWorld)->Unit(benchmark::kMillisecond);

// A detailed and a coarse tile of the village, and one of nearly the whole world. The arguments are the size of the
// tile in metres and in pixels.
void MapPaints(benchmark::State& state) {
  WholeGame game("content", ProjectContext::Start::AtOnce);
  const auto survey = Assets::Load<WorldMap>("WorldMap").WaitNow()->Survey();
  WholeGame::StepUntil([&] { return survey.Done(); });
  const auto metres = float(state.range(0));
  const Vec2 middle{-32, 96}, half{metres / 2, metres / 2};
  for (auto _ : state)
    benchmark::DoNotOptimize(
        PaintMap(*survey.Result(), {middle - half, middle + half}, float(state.range(1)) / metres));
}
BENCHMARK(MapPaints)->Args({32, 448})->Args({128, 768})->Args({576, 1440})->Unit(benchmark::kMillisecond);
}  // namespace
