// A set of cells on a plane.
#pragma once
#include <cstdint>
#include <unordered_map>
#include <vector>

#include "engine/math/bounds.hpp"

// Stored as 64-bit masks of 8 × 8 cells, since cells that the hero has walked through lie close together.
class CellSet {
 public:
  bool Add(Vec2Int cell);  // false if it is there already
  bool Contains(Vec2Int cell) const;
  void Remove(const CellSet& others);
  void Remove(const RectInt& area);

  bool IsEmpty() const { return _blocks.empty(); }
  std::vector<Vec2Int> Cells() const;  // sorted row by row

 private:
  using Blocks = std::unordered_map<uint64_t, uint64_t>;
  void Remove(uint64_t block, uint64_t cells);

  Blocks _blocks;
};
