// Seven traps of the quarry at once, and eight statues that come for the hero.
#include <benchmark/benchmark.h>

#include "benches/game/frame_times.hpp"
#include "benches/game/played_game.hpp"
#include "engine/assets/assets.hpp"
#include "engine/scene/clone.hpp"
#include "engine/scene/scene.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

namespace {
void PlaceTraps() {
  constexpr bool AlsoInactive = true;
  constexpr float Apart = 20;
  const Vec3 first = Facade::Player->Tf().Position() + Vec3(30, 0, -60);
  for (int i = 0; const char* name : {"Echoes-Gust", "Echoes-SwingingLoad", "Echoes-Slipway", "Echoes-TurningBoom",
                                      "Echoes-BreathVent", "Echoes-Crane", "Echoes-RollingDrum"}) {
    const auto trap = Assets::Load<Template>(name).Result();
    Clone(trap->Root(), Place::At(first + Vec3::Forward * (Apart * float(i++))), [&](SceneObject& made) {
      for (auto& piece : made.FindAllBelow<IDungeonBlockInitializable>(AlsoInactive))
        piece->Initialize({.BlockGuid = Guid::FromText(name)});
    });
  }
}

// Limit: 0.5 ms more than without traps and statues.
void QuarryTraps(benchmark::State& state) {
  constexpr int Frames = 20 * 60;
  PlayedGame game;
  Do({"dungeon.enter Echoes 7 1", "settle", "hero.god on", "dungeon.try Echoes-Winch 7", "wait 5"});
  FrameTimes without, with;
  for (auto _ : state) {
    while (without.Count() < Frames) without.Step();
    Do({"dungeon.try Echoes-Trial-Sentinels 7"});
    PlaceTraps();
    Do({"wait 5"});
    while (with.Count() < Frames) with.Step();
  }
  state.counters["without_ms"] = without.Share(0.5);
  state.counters["added_ms"] = with.Share(0.5) - without.Share(0.5);
  with.Report(state);
}
BENCHMARK(QuarryTraps)->Iterations(1)->Unit(benchmark::kMillisecond);
}  // namespace
