/*
 * Compares Table with std::unordered_map, both keyed by Name, in finding single keys and in
 * walking over all entries. The maps are filled before timing starts.
 */
#include "engine/core/table.hpp"

#include <benchmark/benchmark.h>

#include <string>
#include <unordered_map>

#include "engine/core/name.hpp"

namespace {
template <class Map> void FindAmong(benchmark::State& state) {
  Map map;
  std::vector<Name> keys;
  for (int i = 0; i < state.range(0); ++i) map[keys.emplace_back("key " + std::to_string(i))] = i;
  size_t next = 0;
  // 7 shares no factor with 5, 20, 100 or 1,000, so every key gets its turn: five keys come in the
  // order 2, 4, 1, 3, 0. With a size divisible by 7 only a seventh of them would.
  for (auto _ : state) benchmark::DoNotOptimize(map[keys[next = (next + 7) % keys.size()]]);
}
template <class Map> void WalkOver(benchmark::State& state) {
  Map map;
  for (int i = 0; i < state.range(0); ++i) map[Name("key " + std::to_string(i))] = i;
  for (auto _ : state) {
    int sum = 0;
    for (auto& [key, value] : map) sum += value;
    benchmark::DoNotOptimize(sum);
  }
}
using Hashed = std::unordered_map<Name, int>;
using Ordered = Table<Name, int>;
BENCHMARK(FindAmong<Ordered>)->Arg(5)->Arg(20)->Arg(100)->Arg(1000);
BENCHMARK(FindAmong<Hashed>)->Arg(5)->Arg(20)->Arg(100)->Arg(1000);
BENCHMARK(WalkOver<Ordered>)->Arg(20)->Arg(100);
BENCHMARK(WalkOver<Hashed>)->Arg(20)->Arg(100);
}  // namespace
