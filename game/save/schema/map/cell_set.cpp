/*
 * Keeps a set of cells as bits, with one 64-bit mask for each block of 8 × 8 in a hash map. The
 * methods first find the block of a cell and then work on its mask, so removing a rectangle takes
 * one step for each block. Masks that become empty are erased, which lets IsEmpty look at the map
 * alone.
 */
#include "game/save/schema/map/cell_set.hpp"

#include <algorithm>
#include <bit>

namespace {
// Without the cast to uint32_t, a negative x would fill the upper half with ones and spoil y.
uint64_t BlockAt(int x, int y) { return uint64_t(uint32_t(y)) << 32 | uint32_t(x); }  // x and y count blocks
// The shift rounds down below 0 too: cell (3, -7) lies in block (0, -1), and its bit is 1 * 8 + 3
// = 11.
uint64_t BlockOf(Vec2Int cell) { return BlockAt(cell.X >> 3, cell.Y >> 3); }
uint64_t BitOf(Vec2Int cell) { return uint64_t(1) << ((cell.Y & 7) * 8 + (cell.X & 7)); }
}  // namespace

bool CellSet::Add(Vec2Int cell) {
  uint64_t& cells = _blocks[BlockOf(cell)];
  return std::exchange(cells, cells | BitOf(cell)) != cells;
}

bool CellSet::Contains(Vec2Int cell) const {
  auto block = _blocks.find(BlockOf(cell));
  return block != _blocks.end() && block->second & BitOf(cell);
}

void CellSet::Remove(uint64_t block, uint64_t cells) {
  auto found = _blocks.find(block);
  if (found != _blocks.end() && (found->second &= ~cells) == 0) _blocks.erase(found);
}

void CellSet::Remove(const CellSet& others) {
  for (auto& [block, cells] : others._blocks) Remove(block, cells);
}

void CellSet::Remove(const RectInt& area) {
  // Max is exclusive. (y | 7) + 1 is where the next block starts, so from y = 5 the loop goes on
  // at 8.
  for (int y = area.Min.Y; y < area.Max.Y; y = (y | 7) + 1)
    for (int x = area.Min.X; x < area.Max.X; x = (x | 7) + 1) {
      const int right = std::min(x | 7, area.Max.X - 1), top = std::min(y | 7, area.Max.Y - 1);
      // From x = 2 to right = 5 this is 64 - 4 = 60, which is bits 2 to 5.
      const uint64_t row = (2u << (right & 7)) - (1u << (x & 7));  // the bits from x to right
      uint64_t cells = 0;
      for (int inner = y; inner <= top; ++inner) cells |= row << (inner & 7) * 8;
      Remove(BlockOf({x, y}), cells);
    }
}

std::vector<Vec2Int> CellSet::Cells() const {
  std::vector<Vec2Int> all;
  for (auto [block, cells] : _blocks)
    for (; cells; cells &= cells - 1) {
      const int bit = std::countr_zero(cells);
      all.push_back({int(uint32_t(block)) * 8 + bit % 8, int(block >> 32) * 8 + bit / 8});
    }
  // The hash map has no useful order, and CompressPositionsToRects relies on this one.
  std::ranges::sort(all, {}, [](Vec2Int cell) { return std::pair(cell.Y, cell.X); });
  return all;
}
