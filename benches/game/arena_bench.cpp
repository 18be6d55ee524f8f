// A long run of the arena: its frames must not become slower, and its floor must not fill up with things.
#include <benchmark/benchmark.h>

#include "benches/game/frame_times.hpp"
#include "benches/game/played_game.hpp"
#include "engine/scene/scene.hpp"
#include "game/arena/arena.hpp"
#include "game/combat/health/health.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/pickups/interactable_pick_up.hpp"
#include "game/services/facade.hpp"

namespace {
bool IsEquipment(const Ref<InteractablePickUp>& loot) { return bool(loot->Definition().As<EquipmentData>()); }

// The arena clears away only bodies and dropped equipment. All other loot lies there, and glints, until the hero
// gathers it.
void ArenaRun(benchmark::State& state, bool isLootGathered) {
  constexpr int Waves = 30, FramesBetweenKills = 120;
  constexpr double UntilAllIsClearedAway = 10;
  PlayedGame game;
  Do({"hero.god on", "teleport Arena", "settle", "go-to Arena/middle"});

  const Arena& arena = *Facade::Arena;
  // Waves differ in what they send, so some at the start are compared with as many at the end.
  constexpr int Compared = 8;
  FrameTimes firstWaves, lastWaves, others;
  std::vector<Ref<SceneObject>> dropped;
  for (auto _ : state) {
    for (int frame = 0; arena.WavesCleared() < Waves; ++frame) {
      const int wave = arena.WaveNumber();
      (wave <= Compared ? firstWaves : wave > Waves - Compared ? lastWaves : others).Step();
      if (frame % FramesBetweenKills != 0 || arena.WaveEnemies().empty()) continue;
      const Ref<Health> oldest = arena.WaveEnemies().front();
      if (const auto equipment = oldest->Find<NpcEquipment>())
        equipment->AnyDropped.Add(equipment.Get(), [&](SceneObject& piece) { dropped.push_back(&piece); });
      oldest->Kill();
      if (!isLootGathered) continue;
      for (const Ref<InteractablePickUp> loot : Scenes::FindAll<InteractablePickUp>())
        if (!IsEquipment(loot)) loot->Object().Destroy();
    }
  }
  WholeGame::StepUntil([end = Time::Now() + UntilAllIsClearedAway] { return Time::Now() > end; });

  others.Report(state);
  state.counters["first_waves_ms"] = firstWaves.Share(0.5);
  state.counters["last_waves_ms"] = lastWaves.Share(0.5);
  state.counters["bodies"] =
      double(std::ranges::count_if(Scenes::FindAll<AI>(), [](auto enemy) { return !enemy->Health()->IsAlive(); }));
  state.counters["pick_ups"] = double(Scenes::FindAll<InteractablePickUp>().size());
  state.counters["dropped_pieces"] = double(std::ranges::count_if(dropped, [](auto& piece) { return bool(piece); }));
}
BENCHMARK_CAPTURE(ArenaRun, loot_left, false)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ArenaRun, loot_gathered, true)->Iterations(1)->Unit(benchmark::kMillisecond);
}  // namespace
