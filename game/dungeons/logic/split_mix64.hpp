// The random generator of the dungeons. How often each call draws is part of every rule that uses it: stored plans
// depend on it.
#pragma once
#include <algorithm>
#include <cstdint>
#include <ranges>
#include <span>
#include <utility>
#include <vector>

#include "game/dungeons/logic/hash64.hpp"

class SplitMix64 {
 public:
  explicit SplitMix64(uint64_t seed) : _state(seed) {}

  uint64_t NextU64() { return Hash64::Mix(_state += 0x9E3779B97F4A7C15); }
  double NextDouble() { return double(NextU64() >> 11) * 0x1p-53; }  // from 0 to just below 1
  int NextInt(int exclusiveMax) { return int(NextDouble() * exclusiveMax); }

  // Counts down from the minimum when the maximum lies below it.
  int NextInt(int inclusiveMin, int exclusiveMax) {
    int width = int(uint32_t(exclusiveMax) - uint32_t(inclusiveMin));
    return int(uint32_t(inclusiveMin) + uint32_t(NextInt(width)));
  }

  bool Chance(double probability) { return NextDouble() < probability; }

  // An index, each as likely as its weight; the last one when all weights are 0, -1 when there are none. Draws once.
  int WeightedIndex(std::span<const double> weights) {
    double total = 0;
    for (double weight : weights) total += weight;
    double rest = total * NextDouble();
    for (size_t i = 0; i < weights.size(); ++i)
      if ((rest -= weights[i]) < 0) return int(i);
    return int(weights.size()) - 1;
  }

  // Draws once less than there are elements.
  void Shuffle(std::span<int> order) {
    for (size_t i = order.size(); i-- > 1;) std::swap(order[i], order[size_t(NextDouble() * double(i + 1))]);
  }

  // The items in a random order. Draws once for each.
  template <std::ranges::random_access_range Items>
  std::vector<std::ranges::range_value_t<Items>> OrderBy(const Items& items) {
    _order.clear();
    for (size_t i = 0; i < std::ranges::size(items); ++i) _order.emplace_back(NextDouble(), i);
    std::ranges::sort(_order);

    std::vector<std::ranges::range_value_t<Items>> ordered;
    ordered.reserve(_order.size());
    for (auto [key, index] : _order) ordered.push_back(std::ranges::begin(items)[std::ptrdiff_t(index)]);
    return ordered;
  }

 private:
  uint64_t _state;
  std::vector<std::pair<double, size_t>> _order;  // kept, so that ordering again needs no new memory
};
