/*
 * Keeps which blocks lie in the yard and in which order they went into the river. Blocks are known
 * by their index into SpotsFor(), not by their cell. Sink() only records a block, while Solve()
 * asks a CausewaySearch for each bay whether a block can really get there.
 */
#include "game/dungeons/logic/rooms/hewn/hewn_cave_causeway_puzzle.hpp"

#include <algorithm>

#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/logic/rooms/hewn/causeway_search.hpp"
#include "game/dungeons/logic/rooms/rolled_choice.hpp"

namespace {
constexpr CrateCell EasySpots[]{{-3, 1}, {1, 1}, {-3, 2}, {1, 2}, {-1, 1}};
constexpr CrateCell HardSpots[]{{-4, 0}, {2, 0}, {1, 3}, {-2, 3}, {-4, 1}};
}  // namespace

std::span<const CrateCell> HewnCaveCausewayPuzzle::SpotsFor(bool isHard) { return isHard ? HardSpots : EasySpots; }

HewnCaveCausewayPuzzle HewnCaveCausewayPuzzle::Roll(const Guid& block, std::string_view key, int floor) {
  const bool isHard = HardFor(floor);
  SplitMix64 stream = DungeonRolls::Stream(block, key, Purpose);
  return Of(isHard, RollChoice(stream, int(SpotsFor(isHard).size()), Bays));
}

// The indices must be valid for SpotsFor(isHard), since Solve() uses them unchecked.
HewnCaveCausewayPuzzle HewnCaveCausewayPuzzle::Of(bool isHard, std::vector<int> spots) {
  return {isHard, std::move(spots)};
}

bool HewnCaveCausewayPuzzle::IsUsed(int spot) const { return std::ranges::count(_order, spot) > 0; }

bool HewnCaveCausewayPuzzle::Sink(int spot) {
  if (IsSolved() || IsUsed(spot) || std::ranges::count(_spots, spot) == 0) return false;
  _order.push_back(spot);
  return true;
}

void HewnCaveCausewayPuzzle::SolveAll() {
  // Sink() skips the blocks that are already used.
  for (int spot : _spots) Sink(spot);
}

std::optional<std::vector<int>> HewnCaveCausewayPuzzle::Solve() const {
  std::vector<int> remaining = _spots, order;
  std::erase_if(remaining, [this](int spot) { return IsUsed(spot); });
  // Takes the first block that can reach each bay and never goes back on it. That is enough, since
  // a block that is gone only leaves more room for the rest. If all bays are filled, the order is
  // empty but still a solution.
  for (int bay = Filled(); bay < Bays; ++bay) {
    const auto next = std::ranges::find_if(remaining, [&](int spot) {
      std::vector<CrateCell> others;
      for (int other : remaining)
        if (other != spot) others.push_back(SpotsFor(_isHard)[size_t(other)]);
      return CausewaySearch(bay, others).Reaches(SpotsFor(_isHard)[size_t(spot)]);
    });
    if (next == remaining.end()) return std::nullopt;
    order.push_back(*next);
    remaining.erase(next);
  }
  return order;
}
