// How long it takes to turn the spots where something grows into circles on the map. All spots are in one scene.
#include <benchmark/benchmark.h>

#include "engine/core/random.hpp"
#include "game/quests/guides/guide_circle_groups.hpp"

namespace {
void GuideCirclesOf(benchmark::State& state) {
  RandomStream random(7);
  std::vector<GuideCircleSpot> spots;
  for (int i = 0; i < state.range(0); ++i)
    spots.push_back({Guid::FromText(std::to_string(i)), "Fields", random.Real() * double(state.range(1)),
                     random.Real() * double(state.range(1))});
  for (auto _ : state)
    benchmark::DoNotOptimize(GuideCircleGroups::Group(spots, {20, 50, 5, 0.3, 0.75}, state.iterations()));
}
BENCHMARK(GuideCirclesOf)
    ->ArgNames({"spots", "metres"})
    ->Args({200, 100})
    ->Args({200, 1000})
    ->Unit(benchmark::kMillisecond);
}  // namespace
