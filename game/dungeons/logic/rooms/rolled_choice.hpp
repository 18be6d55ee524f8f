// Which of the spots of a room take part.
#pragma once
#include <numeric>
#include <vector>

#include "game/dungeons/logic/split_mix64.hpp"

// Picks `count` of the numbers from 0 to `from` - 1, in ascending order.
inline std::vector<int> RollChoice(SplitMix64& stream, int from, int count) {
  std::vector<int> order(size_t(from), 0);
  std::iota(order.begin(), order.end(), 0);
  stream.Shuffle(order);
  order.resize(size_t(count));
  std::ranges::sort(order);
  return order;
}
