// Layouts of random dungeons: how fast one day's are built, and whether 10,000 of them keep every rule.
#include <atomic>
#include <thread>

#include <benchmark/benchmark.h>

#include "game/dungeons/logic/dungeon_seeds.hpp"
#include "game/dungeons/logic/layout/layout_generator.hpp"
#include "tests/game/dungeons/logic/layout_checker.hpp"
#include "tests/game/dungeons/logic/random_catalog.hpp"

namespace {
// Builds the stages in order, since each depends on the one before.
template <class Look> void BuildDay(const RandomDungeon& dungeon, uint64_t seed, Look look) {
  // Null for the first stage, and again after a stage that could not be built, so the next one is
  // then generated as if nothing came before it. The shared pointer keeps a layout alive while the
  // next stage reads it.
  std::shared_ptr<const Layout> before;
  for (const GenerationRules& rules : dungeon.Stages) {
    StagePassage arrival = StagePassages::ArrivalAfter(before.get());
    // The day's seed leads to the floor's and that to the stage's, so a stage's seed depends on
    // its place in the dungeon and not on the layouts before it.
    uint64_t stageSeed = DungeonSeeds::Stage(DungeonSeeds::Floor(seed, rules.Stage.Floor), rules.Stage.Stage);
    LayoutResult result = LayoutGenerator::Generate(
        rules, dungeon.Catalog, stageSeed, WalkThroughRepeats::RoomsBefore(rules.Stage, before.get()), arrival);
    look(result, rules, arrival);
    before = result.Layout;
  }
}

// Sixteen dungeons are made before the clock runs and then take turns, while the day goes on
// counting as the seed: day 17 uses dungeon 1 with seed 17.
void LayoutsOfADay(benchmark::State& state) {
  std::vector<RandomDungeon> dungeons;
  for (uint64_t seed = 0; seed < 16; ++seed) dungeons.emplace_back(seed);
  uint64_t day = 0;
  for (auto _ : state) {
    BuildDay(dungeons[day % dungeons.size()], day,
             [](const LayoutResult& result, auto&&...) { benchmark::DoNotOptimize(&result); });
    ++day;
  }
}
BENCHMARK(LayoutsOfADay)->Unit(benchmark::kMillisecond);

void TenThousandLayouts(benchmark::State& state) {
  // Rounded down plus one, so that the days cover at least 10,000 stages. With 24 stages a day
  // this would be 416 + 1 days, or 10,008 stages.
  constexpr int Days = 10'000 / (StageKey::Floors * StageKey::StagesPerFloor) + 1, Threads = 8;
  std::atomic<int> built = 0, unbuildable = 0, broken = 0;
  for (auto _ : state) {
    std::atomic<int> next = 0;
    // The threads are joined when this vector is destroyed at the end of the iteration. The
    // counter next is declared before it and so outlives them, and the totals are complete when
    // they are read after the loop.
    std::vector<std::jthread> threads;
    for (int i = 0; i < Threads; ++i)
      threads.emplace_back([&] {
        // Each thread takes the next free day from the shared counter, so a slow day holds up only
        // its own thread. The stages of one day stay on one thread, in order.
        for (int day; (day = next++) < Days;)
          BuildDay(RandomDungeon(uint64_t(day)), uint64_t(day),
                   [&](const LayoutResult& result, const GenerationRules& rules, StagePassage arrival) {
                     if (!result.Layout) return void(++unbuildable);
                     ++built;
                     for (const std::string& problem : LayoutChecker::Check(*result.Layout, rules, arrival)) {
                       // Counts problems, not layouts: one layout with three problems adds three.
                       ++broken;
                       fmt::print(stderr, "day {}, {}: {}\n", day, rules.Stage.ToString(), problem);
                     }
                   });
      });
  }
  for (auto [name, count] : {std::pair{"built", &built}, {"unbuildable", &unbuildable}, {"broken", &broken}})
    state.counters[name] = count->load();
  if (broken) state.SkipWithError("a layout breaks its rules");
}
// Real time, because the work is done on other threads, whose CPU time the calling thread's clock
// doesn't show.
BENCHMARK(TenThousandLayouts)->Iterations(1)->Unit(benchmark::kMillisecond)->UseRealTime();
}  // namespace
