#include <benchmark/benchmark.h>

#include "engine/core/random.hpp"
#include "game/save/schema/map/fog_compression.hpp"
#include "game/save/schema/map/map.hpp"

namespace {

// The cells that a hero explores in days of walking about, in the order in which he finds them.
const std::vector<Vec2Int>& Walk() {
  static const auto cells = [] {
    RandomStream random(1);
    CellSet known;
    std::vector<Vec2Int> walk;
    Vec2Int cell, step{1, 0};
    while (walk.size() < 60'000) {
      if (random.Int(6) == 0) step = {random.Int(-1, 2), random.Int(-1, 2)};
      cell = {std::clamp(cell.X + step.X, -300, 600), std::clamp(cell.Y + step.Y, -300, 600)};
      if (known.Add(cell)) walk.push_back(cell);
    }
    return walk;
  }();
  return cells;
}

std::string TextOfTheWalk() {
  auto map = Make<Map>("Map");
  for (Vec2Int cell : Walk()) map->FogOfWarV3.AddCellPosition(cell);
  map->FogOfWarV3.SaveImmediately();
  return map->FogOfWarV3.PositionsArrayJson;
}

void ExploreACell(benchmark::State& state) {  // with 60,000 known cells; saves after each new one
  auto map = Make<Map>("Map");
  map->FogOfWarV3.PositionsArrayJson = TextOfTheWalk();
  int x = 0;
  for (auto _ : state) {
    map->FogOfWarV3.AddCellPosition({++x, 1000});
    map->FogOfWarV3.SaveImmediately();
  }
}
BENCHMARK(ExploreACell);

void LoadCells(benchmark::State& state) {
  const std::string text = TextOfTheWalk();
  auto map = Make<Map>("Map");
  for (auto _ : state) {
    map->FogOfWarV3.PositionsArrayJson.SetValueWithoutNotify(text);
    map->FogOfWarV3.ClearCache();
    benchmark::DoNotOptimize(map->FogOfWarV3.AllUncompressedPositions().IsEmpty());
  }
  state.counters["bytes"] = double(text.size());
}
BENCHMARK(LoadCells)->Unit(benchmark::kMicrosecond);

void CompressCells(benchmark::State& state) {  // the game does this on a worker
  CellSet cells;
  for (Vec2Int cell : Walk()) cells.Add(cell);
  size_t rects = 0;
  for (auto _ : state) rects = FogCompression::Compress(cells, {}).size();
  state.counters["rectangles"] = double(rects);
}
BENCHMARK(CompressCells)->Unit(benchmark::kMicrosecond);

}  // namespace
