/*
 * Searches breadth-first over the positions of one block, from where it lies to its seat in the
 * bay. For each position it floods the cells that the hero can reach from the entrance, and
 * follows only the moves for which he can stand in the right place. The other blocks are fixed
 * obstacles throughout. A block is named by its left cell and also covers the cell to the right of
 * it.
 */
#include "game/dungeons/logic/rooms/hewn/causeway_search.hpp"

#include <algorithm>
#include <cstdlib>

#include "game/dungeons/logic/rooms/hewn/hewn_cave_causeway_puzzle.hpp"

namespace {
using Causeway = HewnCaveCausewayPuzzle;

constexpr CrateCell Corridor[]{{-1, -1}, {0, -1}};
constexpr CrateCell Blocked[]{{-4, 2}, {-3, 3}, {3, 2}};

constexpr CrateCell operator+(CrateCell a, CrateCell b) { return {a.X + b.X, a.Z + b.Z}; }
constexpr CrateCell operator-(CrateCell a, CrateCell b) { return {a.X - b.X, a.Z - b.Z}; }

bool Contains(std::span<const CrateCell> cells, CrateCell cell) {
  return std::ranges::find(cells, cell) != cells.end();
}
bool Covers(CrateCell block, CrateCell cell) {
  return cell.Z == block.Z && (cell.X == block.X || cell.X == block.X + 1);
}
bool Hits(CrateCell block, std::span<const CrateCell> others) {
  // Blocks are two cells wide, so in one row they overlap when their left cells are at most one
  // column apart.
  return std::ranges::any_of(others, [&](CrateCell o) { return o.Z == block.Z && std::abs(o.X - block.X) <= 1; });
}
}  // namespace

bool CausewaySearch::Floor(CrateCell cell) const {
  if (cell.Z < 0) return Contains(Corridor, cell);
  if (cell.Z < Causeway::YardRows)
    return cell.X >= Causeway::MinX && cell.X <= Causeway::MaxX && !Contains(Blocked, cell);
  // Beyond the yard there is only the lane, two cells wide, over the bays already filled. For bay
  // 0 it has no cells yet.
  return Covers({Causeway::LeftLane, cell.Z}, cell) && cell.Z < Causeway::YardRows + _bay;
}

bool CausewaySearch::IsFree(CrateCell cell) const {
  return Floor(cell) && std::ranges::none_of(_others, [&](CrateCell other) { return Covers(other, cell); });
}

bool CausewaySearch::IsSeat(CrateCell block) const {
  return block == CrateCell{Causeway::LeftLane, Causeway::YardRows + _bay};
}

bool CausewaySearch::BlockFits(CrateCell block) const {
  // The seat is open river and thus no floor, so it needs its own exception.
  const bool hasGround = IsSeat(block) || (Floor(block) && Floor(block + CrateCell{1, 0}));
  return hasGround && !Hits(block, _others);
}

CausewaySearch::Cells CausewaySearch::PlayerCells(CrateCell block) const {
  Cells reached;
  for (CrateCell cell : Corridor)
    if (!Covers(block, cell)) reached.push_back(cell);
  // `reached` is also the queue and grows while it is walked, hence the index instead of
  // iterators.
  for (size_t i = 0; i < reached.size(); ++i)
    for (CrateCell step : CratePuzzle::Directions) {
      const CrateCell next = reached[i] + step;
      if (IsFree(next) && !Covers(block, next) && !Contains(reached, next)) reached.push_back(next);
    }
  return reached;
}

// The hero pushes a block from behind, or stands in front of it and steps back as he pulls. The search never pulls a
// block into the lane, since it would shut him in there.
bool CausewaySearch::CanMove(CrateCell block, CrateCell step, const Cells& player) const {
  // To move a block at {1, 1} one column left, the hero pushes from {3, 1}, or pulls from {0, 1}
  // if {-1, 1} is free for his step back. Along a row only one end can be pushed and the other
  // pulled; across rows either cell will do.
  const CrateCell left = block, right = block + CrateCell{1, 0};
  const bool isInLane = (block + step).Z >= Causeway::YardRows;
  auto canPush = [&](CrateCell end) { return Contains(player, end - step); };
  auto canPull = [&](CrateCell end) { return Contains(player, end + step) && IsFree(end + step + step); };
  if (step.Z == 0) {
    const CrateCell front = step.X > 0 ? right : left, back = step.X > 0 ? left : right;
    return canPush(back) || canPull(front);
  }
  return canPush(left) || canPush(right) || (!isInLane && (canPull(left) || canPull(right)));
}

bool CausewaySearch::Reaches(CrateCell start) const {
  constexpr CrateCell Forward{0, 1};
  // A position needs only one visit: the hero's cells are worked out afresh from the entrance, so
  // they don't depend on how the block got there.
  Cells visited{start};
  for (size_t i = 0; i < visited.size(); ++i) {
    const CrateCell block = visited[i];
    const Cells player = PlayerCells(block);
    for (CrateCell step : CratePuzzle::Directions) {
      const CrateCell next = block + step;
      if (Contains(visited, next) || !BlockFits(next)) continue;
      // Once in the lane, a block is only followed on towards its seat.
      if (step != Forward && next.Z >= Causeway::YardRows) continue;
      if (!CanMove(block, step, player)) continue;
      if (IsSeat(next)) return true;
      visited.push_back(next);
    }
  }
  return false;
}
