/*
 * Turns explored cells into rectangles. Compress takes away the cells that the given rectangles
 * cover, scans the rest row by row for runs, and lets RectMerger join what shares a whole edge.
 * The merger looks up neighbours by edge in a hash map instead of comparing all pairs. Maximums
 * are exclusive, so the cell (2, 5) becomes the rectangle from (2, 5) to (3, 6).
 */
#include "game/save/schema/map/fog_compression.hpp"

#include <array>
#include <optional>

namespace {

// Joins neighbouring rectangles, which it finds by their edges.
class RectMerger {
 public:
  // Each join replaces two rectangles by one, so n rectangles lead to at most n - 1 joins and 2n -
  // 1 entries.
  explicit RectMerger(size_t count) {
    _rects.reserve(2 * count);
    _edges.reserve(4 * count);
  }

  size_t Insert(const RectInt& rect) {
    _rects.push_back(rect);
    const size_t index = _rects.size() - 1;
    // If another rectangle has the same edge on the same side, that one stays registered.
    for (Side side : Sides) _edges.try_emplace(EdgeOf(rect, side), index);
    return index;
  }

  // Joins the rectangle with a neighbour that shares a whole edge. Returns the index of the result, or nullopt.
  std::optional<size_t> Join(size_t index) {
    const RectInt rect = _rects[index];
    if (rect.IsEmpty()) return std::nullopt;  // it was joined with another one already
    for (Side side : Sides) {
      Edge edge = EdgeOf(rect, side);
      // The neighbour touches with its opposite side: the right edge {1, 2, 0, 1} of one rectangle
      // meets the left edge {0, 2, 0, 1} of the next.
      edge[0] = side ^ 1;
      auto found = _edges.find(edge);
      if (found == _edges.end()) continue;
      const size_t neighbour = found->second;
      const RectInt both = rect.With(_rects[neighbour]);
      Erase(index);
      Erase(neighbour);
      return Insert(both);
    }
    return std::nullopt;
  }

  std::vector<RectInt> Rects() && {
    std::erase_if(_rects, &RectInt::IsEmpty);
    return std::move(_rects);
  }

 private:
  enum Side { Left, Right, Bottom, Top };  // opposite sides differ only in the last bit
  static constexpr Side Sides[] = {Left, Right, Bottom, Top};
  using Edge = std::array<int, 4>;  // the side, its coordinate, and its two ends
  struct HashOfEdge {
    size_t operator()(const Edge& edge) const {
      uint64_t hash = 0;
      for (int part : edge) {
        hash = (hash ^ uint32_t(part)) * 0x9E3779B97F4A7C15;
        // The multiplication carries differences only upwards, so the upper half is folded into
        // the lower one.
        hash ^= hash >> 32;
      }
      return hash;
    }
  };
  static Edge EdgeOf(const RectInt& rect, Side side) {
    if (side <= Right) return {side, side == Left ? rect.Min.X : rect.Max.X, rect.Min.Y, rect.Max.Y};
    return {side, side == Bottom ? rect.Min.Y : rect.Max.Y, rect.Min.X, rect.Max.X};
  }
  void Erase(size_t index) {
    for (Side side : Sides) {
      auto edge = _edges.find(EdgeOf(_rects[index], side));
      // An equal edge may be registered for another rectangle, which must stay findable.
      if (edge != _edges.end() && edge->second == index) _edges.erase(edge);
    }
    // The place is kept, as the indices in _edges and on the stack of MergeRects must remain
    // valid. Rects drops the empty ones at the end.
    _rects[index] = {};
  }

  std::vector<RectInt> _rects;
  std::unordered_map<Edge, size_t, HashOfEdge> _edges;
};

}  // namespace

std::vector<RectInt> FogCompression::CompressPositionsToRects(const std::vector<Vec2Int>& cells) {
  struct Run {
    int First, Last;
    size_t Rect;
  };
  std::vector<RectInt> rects;
  std::vector<Run> row, below;
  for (auto cell = cells.begin(); cell != cells.end();) {
    const int y = cell->Y;
    // After a gap between rows, the earlier runs don't touch this one. The test of rects keeps
    // std::prev from going before the first cell.
    if (!rects.empty() && std::prev(cell)->Y != y - 1) below.clear();
    row.clear();
    // The runs of both rows are sorted, so this iterator never has to go back.
    auto under = below.begin();
    while (cell != cells.end() && cell->Y == y) {
      const int first = cell->X;
      int last = first;
      while (++cell != cells.end() && *cell == Vec2Int{last + 1, y}) ++last;
      while (under != below.end() && under->First < first) ++under;
      // Both ends must match: a run from 0 to 1 with one from 0 to 2 above it gives two
      // rectangles.
      if (under != below.end() && under->First == first && under->Last == last) {
        ++rects[under->Rect].Max.Y;
        row.push_back(*under);
      } else {
        row.push_back({first, last, rects.size()});
        rects.push_back({{first, y}, {last + 1, y + 1}});
      }
    }
    std::swap(row, below);
  }
  return rects;
}

std::vector<RectInt> FogCompression::MergeRects(const std::vector<RectInt>& newRects, std::vector<RectInt> rects) {
  if (newRects.empty()) return rects;
  RectMerger merger(newRects.size() + rects.size());
  for (auto& rect : rects)
    if (!rect.IsEmpty()) merger.Insert(rect);
  std::vector<size_t> open;
  for (auto& rect : newRects) open.push_back(merger.Insert(rect));
  // A joined rectangle goes back on the stack, as its longer edges may now match another
  // neighbour. The loop ends because each join leaves one rectangle fewer.
  while (!open.empty()) {
    const size_t last = open.back();
    open.pop_back();
    if (auto joined = merger.Join(last)) open.push_back(*joined);
  }
  return std::move(merger).Rects();
}

std::vector<RectInt> FogCompression::Compress(CellSet newCells, std::vector<RectInt> rects) {
  // Cells that are covered already would otherwise come back as rectangles that overlap the old
  // ones.
  for (auto& rect : rects) newCells.Remove(rect);
  return MergeRects(CompressPositionsToRects(newCells.Cells()), std::move(rects));
}
