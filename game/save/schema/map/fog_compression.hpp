// Merges explored cells into few rectangles, by a quick greedy method. It uses plain data, so a worker can run it.
#pragma once
#include "game/save/schema/map/cell_set.hpp"

namespace FogCompression {
// The rectangles for all that was explored: those there were and, beside or joined to them, those of new cells.
std::vector<RectInt> Compress(CellSet newCells, std::vector<RectInt> rects);

// Its steps. A rectangle grows from row to row while the cells between the same two ends are there; then those that
// share a whole edge become one, the new ones with each other and with the old.
std::vector<RectInt> CompressPositionsToRects(const std::vector<Vec2Int>& cells);  // row by row
std::vector<RectInt> MergeRects(const std::vector<RectInt>& newRects, std::vector<RectInt> rects);
}  // namespace FogCompression
