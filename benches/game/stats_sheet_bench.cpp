// A frame with the sheet of all stats open: at rest, and after a stat point was placed or taken back.
#include <benchmark/benchmark.h>

#include "benches/game/played_game.hpp"
#include "engine/camera/screen.hpp"
#include "engine/ui/ui_driver.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/player/player.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/progression/stats/stat_inputs.hpp"

class Window_Equipment;

namespace {
void StatsSheet(benchmark::State& state) {
  Screen::SetSize({1280, 720});
  PlayedGame game;
  StatInputs::Points().FreePoints = 1;
  WindowManager::OpenWindowAsync(WindowOf<Window_Equipment>).Detach();
  WholeGame::Play(60);
  UiDriver().Find("allStatsButton").Find<UiButton>()->Clicked.Raise();
  WholeGame::Play(60);

  auto& pending = StatInputs::Points().Strength.TempPointsToAdd;
  for (auto _ : state) {
    if (state.range()) pending = 1 - pending;
    FrameLoop::Step();
  }
}
BENCHMARK(StatsSheet)->ArgName("pointMoves")->Arg(0)->Arg(1)->Iterations(200)->Unit(benchmark::kMillisecond);
}  // namespace
