// The frames of crowded fights, with the HUD: at the satyrs' camp in the open world, and round a spring deep in a cave.
#include <benchmark/benchmark.h>

#include "benches/game/frame_times.hpp"
#include "benches/game/played_game.hpp"
#include "engine/app/window.hpp"
#include "engine/render/gl/gl_port.hpp"

namespace {
void Fight(benchmark::State& state, std::initializer_list<std::string> wayThere, std::string_view fight) {
  constexpr size_t Frames = 400;
  PlayedGame game;
  Do({"give Item-Xiphos", "hero.god on"});
  Do(wayThere);

  std::optional<Window> window;
  if (state.range(0)) Render::SetPort(MakeGlPort(window.emplace(WindowSettings{.OffScreen = true}), "content/shaders"));
  Render::SetQuality({});
  FrameLoop::Step();  // sends what it draws to the graphics card

  FrameTimes times;
  for (auto _ : state) {
    for (Task<std::string> task; times.Count() < Frames;) {
      if (!task || task.Done()) task = Begin(fight);
      times.Step();
    }
  }
  Render::SetPort(nullptr);
  times.Report(state);
}

void SatyrCamp(benchmark::State& state) { Fight(state, {"teleport Camp", "settle", "go-to Brazier"}, "fight Satyr"); }
BENCHMARK(SatyrCamp)->ArgName("drawn")->Arg(0)->Arg(1)->Iterations(1)->Unit(benchmark::kMillisecond);

// The hero defends a spring, while enemies keep coming out of the tunnels and the water.
void SiegeOfTheSpring(benchmark::State& state) {
  Fight(state,
        {"dungeon.enter HewnCave 8 1", "settle", "hero.god on", "dungeon.look-at Hewn-Siege Hewn-Fishmen",
         "use \"Sealed spring\"", "wait 25"},
        "fight");
}
BENCHMARK(SiegeOfTheSpring)->ArgName("drawn")->Arg(0)->Arg(1)->Iterations(1)->Unit(benchmark::kMillisecond);
}  // namespace
