// What has to be drawn at every doorway of a deep stage, for each theme of the dungeons.
#include <benchmark/benchmark.h>

#include "benches/game/counting_port.hpp"
#include "benches/game/played_game.hpp"
#include "game/dungeons/blocks/connector.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

static void DungeonViews(benchmark::State& state) {
  constexpr int FramesAtADoorway = 20;
  PlayedGame game;
  auto counting = std::make_unique<CountingPort>();
  CountingPort& port = *counting;
  Render::SetPort(std::move(counting));
  for (auto _ : state)
    for (std::string theme : {"Crypt", "Echoes", "HewnCave"}) {
      port.Place.clear();
      Do({"dungeon.enter " + theme + " 7 1", "settle", "hero.god on"});
      for (const auto block : DungeonBlock::Instances())
        for (const auto doorway : block->Connectors()) {
          port.Place.clear();
          Facade::Player->Mover().Warp(doorway->Tf().Position());
          FrameLoop::Step();
          WholeGame::StepUntil([] { return !DungeonBlock::IsLoading(); });
          port.Place = theme;
          for (int frame = 0; frame < FramesAtADoorway; ++frame) FrameLoop::Step();
        }
    }
  port.Report(state);
  Render::SetPort(nullptr);
}
BENCHMARK(DungeonViews)->Iterations(1)->Unit(benchmark::kSecond);
