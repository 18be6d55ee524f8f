// Merges explored cells into few rectangles, by a quick greedy method. It uses plain data, so a worker can run it.
#pragma once
#include "game/save/schema/map/cell_set.hpp"

namespace FogCompression {
// Returns rectangles for everything explored: the given ones and those of the new cells, joined where possible.
std::vector<RectInt> Compress(CellSet newCells, std::vector<RectInt> rects);

// The two steps of Compress. First, runs of cells with the same ends in neighbouring rows become one rectangle. Then
// rectangles that share a whole edge are joined, new ones with each other and with old ones.
std::vector<RectInt> CompressPositionsToRects(const std::vector<Vec2Int>& cells);  // must be sorted row by row
std::vector<RectInt> MergeRects(const std::vector<RectInt>& newRects, std::vector<RectInt> rects);
}  // namespace FogCompression
