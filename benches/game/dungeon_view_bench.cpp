// Each room that the hero isn't in hides its scenery between him and the camera. In the game it checks that four times
// a second; here all rooms check at once.
#include <benchmark/benchmark.h>

#include "benches/game/played_game.hpp"
#include "engine/scene/scene.hpp"
#include "game/dungeons/blocks/connector.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/blocks/hiding/dungeon_neighbour_hider.hpp"
#include "game/dungeons/launcher/dungeon_generator.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

static void AllNeighboursLookAgain(benchmark::State& state) {
  PlayedGame game;
  Do({"dungeon.enter Crypt 3 1", "settle", "hero.god on"});
  for (auto block : DungeonBlock::Instances()) block->WakeUpScene();  // in the game, only the rooms around the hero
  WholeGame::StepUntil([] { return !DungeonBlock::IsLoading(); });

  const auto start = Scenes::FindAll<DungeonGenerator>().front()->StartBlock();
  const Transform& doorway = start->Connectors().front()->Tf();
  const Vec3 place = doorway.Position() + doorway.Forward() + doorway.Right() * 1.5f;  // just outside of the start room
  Facade::Player->Mover().Warp(place);
  WholeGame::StepUntil([end = Time::Now() + 1] { return Time::Now() > end; });

  const auto hiders = Scenes::FindAll<DungeonNeighbourHider>();
  Transform& hero = Facade::Player->Tf();
  int looks = 0, hidden = 0;
  for (auto _ : state) {
    hero.SetPosition(place + Vec3{0.3f * float(++looks % 2), 0, 0});  // the rooms check again only after a move
    for (auto hider : hiders) hider->Evaluate();
  }
  for (auto hider : hiders) hidden += hider->HiddenCount();
  state.counters["rooms"] = double(hiders.size());
  state.counters["hidden"] = hidden;
}
BENCHMARK(AllNeighboursLookAgain)->Unit(benchmark::kMicrosecond);
