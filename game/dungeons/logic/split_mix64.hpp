// The random generator of the dungeons. How many random numbers each of its functions draws must never change: the
// dungeons would be planned differently, and saves refer to their rooms and chests.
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

  // If the maximum is below the minimum, the range runs downwards from the minimum.
  int NextInt(int inclusiveMin, int exclusiveMax) {
    int width = int(uint32_t(exclusiveMax) - uint32_t(inclusiveMin));
    return int(uint32_t(inclusiveMin) + uint32_t(NextInt(width)));
  }

  bool Chance(double probability) { return NextDouble() < probability; }

  // Returns a random index, with a probability proportional to its weight; the last index if all weights are 0, and -1
  // if the list is empty. Draws once.
  int WeightedIndex(std::span<const double> weights) {
    double total = 0;
    for (double weight : weights) total += weight;
    double rest = total * NextDouble();
    for (size_t i = 0; i < weights.size(); ++i)
      if ((rest -= weights[i]) < 0) return int(i);
    return int(weights.size()) - 1;
  }

  // Draws once for each element except one.
  void Shuffle(std::span<int> order) {
    for (size_t i = order.size(); i-- > 1;) std::swap(order[i], order[size_t(NextDouble() * double(i + 1))]);
  }

  // Returns the items in a random order. Draws once for each.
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
  std::vector<std::pair<double, size_t>> _order;  // reused, to avoid allocations
};
