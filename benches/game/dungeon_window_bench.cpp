// The window at a dungeon's door opens for the first time, which paints the pictures of its floors. Then it shows the
// stages of the first one.
#include <benchmark/benchmark.h>

#include "benches/game/frame_times.hpp"
#include "benches/game/played_game.hpp"
#include "engine/camera/screen.hpp"
#include "engine/ui/ui_driver.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/dungeons/overview/window_dungeon.hpp"

class Window_Equipment;

namespace {
Task<> OpenAtDoor() {
  co_await Wait::NextFrame({});
  const auto window = co_await WindowManager::CreateWindowAsync(WindowOf<Window_Dungeon>);
  window->Initialize(Facade::Dungeons.front());
  window->Open();
}

void DungeonWindowOpens(benchmark::State& state) {
  Screen::SetSize({1280, 720});
  PlayedGame game;

  const auto other = WindowManager::OpenWindowAsync(WindowOf<Window_Equipment>);  // not measured: it paints ornaments
  WholeGame::Play(60);
  WindowManager::HandleBack();
  WholeGame::Play(60);

  FrameTimes quiet, opening, stages;
  for (int frames = 0; frames < 60; ++frames) quiet.Step();
  for (auto _ : state) {
    OpenAtDoor().Detach();  // in the next frame, as when the hero uses the door
    for (int frames = 0; frames < 60; ++frames) opening.Step();
    UiDriver().Find("floors/floor").Find<UiButton>()->Clicked.Raise();
    for (int frames = 0; frames < 60; ++frames) stages.Step();
  }
  state.counters["before_worst_ms"] = quiet.Share(1);
  state.counters["opening_worst_ms"] = opening.Share(1);
  state.counters["stages_worst_ms"] = stages.Share(1);
}
BENCHMARK(DungeonWindowOpens)->Iterations(1)->Unit(benchmark::kMillisecond);
}  // namespace
