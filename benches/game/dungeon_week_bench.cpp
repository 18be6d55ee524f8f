// A week of the crypt: planned on a worker, and queried by windows and the HUD.
#include <benchmark/benchmark.h>

#include "benches/game/whole_game.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_meta.hpp"
#include "game/dungeons/meta/dungeon_plans.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/services/facade.hpp"

namespace {
struct CryptWeek : WholeGame {
  CryptWeek() : WholeGame("content", ProjectContext::Start::AtOnce) {}
  Ref<DungeonSettings> Crypt = Facade::Dungeons.front();
};

// From the request to the plan. Limit: 2 ms of CPU time, which is the main thread's share.
void PlanWeekOfCrypt(benchmark::State& state) {
  CryptWeek game;
  DungeonDate monday{2026, 3, 2};
  for (auto _ : state) {
    const auto plan = DungeonPlans::Instance->GetDayPlanAsync(game.Crypt, monday);
    WholeGame::StepUntil([&] { return plan.Done(); });
    monday = monday.AddDays(7);
  }
}
BENCHMARK(PlanWeekOfCrypt)->Unit(benchmark::kMillisecond);

// The quick menu's button asks every few seconds. Limit: 20 µs.
void AskForProgress(benchmark::State& state) {
  CryptWeek game;
  for (auto _ : state) benchmark::DoNotOptimize(DungeonServices::Meta->For(game.Crypt)->TotalStars());
}
BENCHMARK(AskForProgress)->Unit(benchmark::kMicrosecond);
}  // namespace
