// The water of a flooded room sinks and rises, which changes where one can walk and where deep water kills.
#include <benchmark/benchmark.h>

#include "benches/game/frame_times.hpp"
#include "benches/game/played_game.hpp"
#include "engine/scene/scene.hpp"
#include "game/dungeons/tide/hewn_cave_sluice_wheel.hpp"
#include "game/dungeons/tide/hewn_cave_tide.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

namespace {
// Limit: 16 ms for any frame of a change.
void TideChanges(benchmark::State& state) {
  constexpr int framesOfAChange = 6 * 60;
  PlayedGame game;
  Do({"dungeon.enter HewnCave 7 1", "settle", "hero.god on", "dungeon.look-at Hewn-Tide Hewn-Fishmen", "settle",
      "kill-enemies 60", "wait 5"});
  const auto tide = Scenes::FindAll<HewnCaveTide>().at(0);

  FrameTimes still, changing;
  for (auto _ : state) {
    while (still.Count() < framesOfAChange) still.Step();
    for (int later : {0, 0, 1, 0, 0, 0}) {  // 1 is a wrong wheel
      const std::string next = tide->NextWheel(later);
      const auto wheel = std::ranges::find(tide->Wheels(), next, [](auto& one) { return one->Object().Name; });
      Facade::Player->Mover().Warp((*wheel)->Tf().ToWorld({0, 0, -1}));
      tide->Hold(int(wheel - tide->Wheels().begin())).Detach();
      for (int frame = 0; frame < framesOfAChange; ++frame) changing.Step();
    }
  }
  if (tide->HasTask()) state.SkipWithError("there is still water");
  state.counters["still_ms"] = still.Share(0.5);
  state.counters["still_worst_ms"] = still.Share(1);
  changing.Report(state);
}
BENCHMARK(TideChanges)->Iterations(1)->Unit(benchmark::kMillisecond);
}  // namespace
