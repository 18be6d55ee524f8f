// The map of a stage whose rooms are all known, opened for the first time and again.
#include <benchmark/benchmark.h>

#include "benches/game/frame_times.hpp"
#include "benches/game/played_game.hpp"
#include "engine/camera/screen.hpp"
#include "engine/tween/tweens.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"

class Window_DungeonMap;

namespace {
// Limit: 4 ms more in the longest frame of an opening than in a frame without the map.
void DungeonMapOpens(benchmark::State& state) {
  Screen::SetSize({1280, 720});
  PlayedGame game;
  Do({"dungeon.enter Crypt 1 1", "settle", "dungeon.reveal 1", "wait 5"});

  const auto longestFrame = [] {
    FrameTimes times;
    Tweens::After(Facade::Player.Get(), 0,
                  [] { WindowManager::OpenWindowAsync(WindowOf<Window_DungeonMap>).Detach(); });
    while (times.Count() < 30) times.Step();
    const double longest = times.Share(1);
    WindowManager::CloseAllWindows();
    WholeGame::Play(60);
    return longest;
  };
  for (auto _ : state) {
    FrameTimes closed;
    while (closed.Count() < 300) closed.Step();
    state.counters["closed_ms"] = closed.Share(0.5);
    state.counters["first_opening_ms"] = longestFrame();
    state.counters["next_opening_ms"] = longestFrame();
  }
}
BENCHMARK(DungeonMapOpens)->Iterations(1)->Unit(benchmark::kMillisecond);
}  // namespace
