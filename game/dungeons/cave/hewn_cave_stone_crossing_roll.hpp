// Which stones of a crossing sink: always the same ones in a block.
#pragma once
#include <algorithm>
#include <numeric>
#include <vector>

#include "game/dungeons/logic/dungeon_rolls.hpp"

namespace HewnCaveStoneCrossingRoll {
inline constexpr std::string_view Purpose = "stone-crossing";
inline constexpr int MoreFromFloor = 5;

constexpr int SinkingFor(int floor) { return floor >= MoreFromFloor ? 3 : 2; }

inline std::vector<bool> Sinking(const Guid& block, const Guid& crossing, int floor, int stones) {
  std::vector<int> order(static_cast<size_t>(stones));
  std::iota(order.begin(), order.end(), 0);
  DungeonRolls::Stream(block, crossing.ToDigits(), Purpose).Shuffle(order);

  std::vector<bool> sinking(order.size());
  for (int i = 0; i < std::min(stones, SinkingFor(floor)); ++i) sinking[size_t(order[size_t(i)])] = true;
  return sinking;
}
}  // namespace HewnCaveStoneCrossingRoll
