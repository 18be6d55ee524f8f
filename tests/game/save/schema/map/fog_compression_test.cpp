/*
 * Checks FogCompression, which packs explored cells into rectangles, against a simple reference
 * that must give the same result. Cases written by hand pin down both, then random walks compare
 * them while the rectangles of one walk become the old ones of the next. The order of the
 * rectangles counts too, since the lists are compared whole. In the end the rectangles must cover
 * the visited cells and nothing else.
 */
#include "game/save/schema/map/fog_compression.hpp"

#include <set>

#include "engine/core/random.hpp"

namespace {
using Cells = std::vector<Vec2Int>;  // row by row
using Rects = std::vector<RectInt>;

CellSet SetOf(const Cells& cells) {
  CellSet set;
  for (Vec2Int cell : cells) set.Add(cell);
  return set;
}

// Does the same as the compression, as simply as possible.
Rects CompressPlainly(const Cells& newCells, Rects rects) {
  const size_t oldCount = rects.size();
  Cells cells;
  for (Vec2Int cell : newCells)
    if (std::ranges::none_of(rects, [&](auto& rect) { return rect.Contains(cell); })) cells.push_back(cell);
  // Needs the cells row by row: a run ends where X skips or Y changes. Max is exclusive, so cells
  // 0 to 2 of row 0 make {{0, 0}, {3, 1}}.
  for (size_t i = 0, next; i < cells.size(); i = next) {
    for (next = i + 1; next < cells.size() && cells[next] == Vec2Int{cells[next - 1].X + 1, cells[i].Y};) ++next;
    const RectInt run{cells[i], {cells[next - 1].X + 1, cells[i].Y + 1}};
    // Only the new rectangles are searched, so an old one never grows here. After {{0, 0}, {3,
    // 1}}, the run {{0, 1}, {3, 2}} makes it {{0, 0}, {3, 2}}.
    auto grows = std::ranges::find_if(rects.begin() + ptrdiff_t(oldCount), rects.end(), [&](auto& rect) {
      return rect.Max.Y == run.Min.Y && rect.Min.X == run.Min.X && rect.Max.X == run.Max.X;
    });
    if (grows != rects.end())
      ++grows->Max.Y;
    else
      rects.push_back(run);
  }

  std::vector<size_t> open;
  for (size_t i = oldCount; i < rects.size(); ++i) open.push_back(i);
  while (!open.empty()) {
    const size_t index = open.back();
    open.pop_back();
    const auto [min, max] = rects[index];
    // An index can still wait in open after its rectangle was joined into another, which leaves it
    // empty.
    if (rects[index].IsEmpty()) continue;
    auto join = [&](auto isNeighbour) {
      for (auto& other : rects) {
        if (other.IsEmpty() || !isNeighbour(other)) continue;
        const RectInt both = rects[index].With(other);
        // Both parts are emptied rather than erased, so that the indices in open stay right.
        other = rects[index] = {};
        open.push_back(rects.size());
        // May move the vector's storage, so the loop over rects must end right after it.
        rects.push_back(both);
        return true;
      }
      return false;
    };
    auto sameRows = [&](auto& other) { return other.Min.Y == min.Y && other.Max.Y == max.Y; };
    auto sameColumns = [&](auto& other) { return other.Min.X == min.X && other.Max.X == max.X; };
    // The order of lower X, higher X, lower Y, higher Y decides which join wins, and so the
    // result.
    if (join([&](auto& other) { return sameRows(other) && other.Max.X == min.X; })) continue;
    if (join([&](auto& other) { return sameRows(other) && other.Min.X == max.X; })) continue;
    if (join([&](auto& other) { return sameColumns(other) && other.Max.Y == min.Y; })) continue;
    join([&](auto& other) { return sameColumns(other) && other.Min.Y == max.Y; });
  }
  std::erase_if(rects, &RectInt::IsEmpty);
  return rects;
}
}  // namespace

TEST(FogCompression, MakesTheRectanglesOfThePlainWay) {
  struct {
    Cells New;
    Rects Old, Result;
  } cases[] = {
      {{{0, 0}, {1, 0}, {2, 0}, {0, 1}, {1, 1}, {2, 1}}, {}, {{{0, 0}, {3, 2}}}},
      {{{0, 0}, {1, 0}, {0, 1}}, {}, {{{0, 0}, {2, 1}}, {{0, 1}, {1, 2}}}},  // the rectangles share no whole edge
      {{{0, 0}, {0, 2}}, {}, {{{0, 0}, {1, 1}}, {{0, 2}, {1, 3}}}},          // a row between them
      {{{2, 0}, {2, 1}}, {{{0, 0}, {2, 2}}}, {{{0, 0}, {3, 2}}}},            // joins the old rectangle
      {{{-1, -1}, {0, 0}}, {{{-8, -8}, {8, 8}}}, {{{-8, -8}, {8, 8}}}},      // nothing new
      {{{9, 9}}, {{{0, 0}, {0, 5}}, {{1, 1}, {2, 2}}}, {{{1, 1}, {2, 2}}, {{9, 9}, {10, 10}}}},  // drops an empty one
  };
  for (auto& [cells, old, result] : cases) {
    EXPECT_EQ(FogCompression::Compress(SetOf(cells), old), result);
    EXPECT_EQ(CompressPlainly(cells, old), result);
  }
}

TEST(FogCompression, KeepsExactlyWhatWasExploredOverManyWalks) {
  RandomStream random(7);
  CellSet all;
  Rects rects;
  for (int walk = 0; walk < 12; ++walk) {
    CellSet visited;
    Vec2Int cell{random.Int(-30, 30), random.Int(-30, 30)};
    for (int step = 0; step < 600; ++step) {
      (random.Int(2) ? cell.X : cell.Y) += random.Int(3) - 1;
      visited.Add(cell);
      all.Add(cell);
    }
    // Has to run first, as the next line moves visited and rects away.
    const Rects plain = CompressPlainly(visited.Cells(), rects);
    rects = FogCompression::Compress(std::move(visited), std::move(rects));
    ASSERT_EQ(rects, plain);
  }
  Cells covered;
  for (auto& [min, max] : rects)
    for (int y = min.Y; y < max.Y; ++y)
      for (int x = min.X; x < max.X; ++x) covered.push_back({x, y});
  // Cells() is sorted like this. A cell covered by two rectangles would appear twice and fail the
  // comparison.
  std::ranges::sort(covered, {}, [](Vec2Int c) { return std::pair(c.Y, c.X); });
  EXPECT_EQ(covered, all.Cells());
  EXPECT_LT(rects.size() * 3, covered.size());
}
