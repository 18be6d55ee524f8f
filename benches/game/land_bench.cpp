// The hero is carried along every road of the world, at four times his pace, while the squares come and go.
#include <benchmark/benchmark.h>

#include <thread>

#include "benches/game/frame_times.hpp"
#include "benches/game/whole_game.hpp"
#include "engine/assets/assets.hpp"
#include "engine/land/land.hpp"
#include "engine/render/render_port.hpp"
#include "engine/render/rendering.hpp"
#include "game/combat/health/health.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/world/travel/debug_teleport_point.hpp"

namespace {
// Counts what a graphics card would be asked for, shadows included, and keeps the most of any view.
class CountingPort : public NullPort {
 public:
  size_t MostCalls = 0, MostTriangles = 0;

  std::string DeviceName() const override { return "counting"; }
  using NullPort::Draw;
  void Draw(const CameraView& view) override {
    _calls = view.Instanced.size();
    _indices = 0;
    for (auto& many : view.Instanced) _indices += many.Shape->Indices.size() * many.Places.size();
    Count(view, view.Visible, false);
    for (auto& shadow : view.Shadows) Count(view, shadow.Casters, true);
    MostCalls = std::max(MostCalls, _calls);
    MostTriangles = std::max(MostTriangles, _indices / 3);
  }

 private:
  void Count(const CameraView& view, std::span<const uint32_t> order, bool isShadow) {
    const DrawItem* last = nullptr;
    for (uint32_t index : order) {
      const DrawItem& item = view.Items[index];
      const bool joins = last && item.Shape && last->Shape == item.Shape && last->FirstIndex == item.FirstIndex &&
                         (isShadow || last->Look == item.Look);
      if (!joins) ++_calls;
      _indices += isShadow ? item.RoughCount : item.IndexCount;
      last = &item;
    }
  }
  size_t _calls = 0, _indices = 0;
};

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
  for (auto _ : state)
    for (const LandShape& road : Land::Current()->Form()->Shapes()) {
      if (road.Kind != ShapeKind::Road) continue;
      FrameLoop::SetRepeatable(true);
      if (Distance(Facade::Player->Tf().Position(), road.Line.front()) > 20)
        WholeGame::StepUntil([journey = DebugTeleportPoint::TeleportTo(road.Line.front())] { return journey.Done(); });
      FrameLoop::SetRepeatable(false);
      Vec3 place = road.Line.front();
      for (Vec3 corner : road.Line)
        while (place != corner) {
          place = MoveTowards(place, corner, Stride);
          Facade::Player->Mover().Warp(place);
          times.Step();
          std::this_thread::sleep_for(Pause);
        }
    }
  times.Report(state);
  state.counters["most_calls"] = double(port.MostCalls);
  state.counters["most_triangles"] = double(port.MostTriangles);
  Render::SetPort(nullptr);
}
BENCHMARK(CrossingTheSquares)->Iterations(1)->Unit(benchmark::kSecond);
}  // namespace
