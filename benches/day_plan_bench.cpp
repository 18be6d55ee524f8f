/*
 * Measures how long DayPlanBuilder takes for random dungeons made from the seeds 1 to 6. The rules
 * of the stages are set once, before the timed loop, which then plans one date after another for
 * the same dungeon and adds up the planned blocks.
 */
#include "game/dungeons/logic/plan/day_plan_builder.hpp"
#include "tests/game/dungeons/logic/random_catalog.hpp"

#include <benchmark/benchmark.h>

// Plans another week each time, for a dungeon of usual size: 24 stages with some 20 blocks each. Limit: 5 ms.
static void PlanDungeon(benchmark::State& state) {
  RandomDungeon dungeon(uint64_t(state.range(0)));
  for (GenerationRules& rules : dungeon.Stages) {
    // Path and block limit grow with the floor: floor 5 has a path of 4 + 5 / 2 = 6 and at most 10
    // blocks.
    rules.PathLength = 4 + rules.Stage.Floor / 2;
    rules.MinBlocks = 8;
    rules.MaxBlocks = rules.PathLength + 4;
    rules.MaxDeadEndRepeats = 3;
    rules.SpreadWalkThroughs = rules.NoStacking = true;
  }
  DungeonDate date{2025, 3, 3};
  size_t blocks = 0;
  for (auto _ : state) {
    DayPlan plan = DayPlanBuilder::Build(dungeon.Guid, date, dungeon.Stages, dungeon.Catalog, {});
    date = date.AddDays(7);
    for (const FloorPlan& floor : plan.Floors)
      for (const StagePlan& stage : floor.Stages) blocks += stage.Prediction.Blocks.size();
  }
  state.counters["blocks"] = benchmark::Counter(double(blocks), benchmark::Counter::kAvgIterations);
}
BENCHMARK(PlanDungeon)->DenseRange(1, 6)->Unit(benchmark::kMillisecond);
