// Pieces of a room that only exist from some floor on, and always in the endless mode.
#pragma once
#include <algorithm>
#include <functional>
#include <ranges>

namespace FloorGate {
constexpr bool IsOpen(int fromFloor, int floor, bool endless) { return floor >= fromFloor || endless; }
}  // namespace FloorGate

namespace ChampionArena {
constexpr bool IsActive(int fromFloor, int floor, bool endless) { return FloorGate::IsOpen(fromFloor, floor, endless); }

// `activeChampionsDefeated` has a bool for each active champion.
template <std::ranges::input_range Defeated> constexpr bool IsLocked(Defeated&& activeChampionsDefeated) {
  return !std::ranges::all_of(activeChampionsDefeated, std::identity());
}
}  // namespace ChampionArena
