/*
 * Turns the rows of a plan into a grid and derives geometry from it: heights, rectangles, doorways
 * and pieces of wall. The constructor pads and checks the rows, then stores spacers, boxes and
 * openings; the other results are worked out anew at each call. Cells are read through At, whose
 * blank outside the plan spares callers their own bounds checks, and are joined into rectangles by
 * Cover. Walls refers to boxes by their index, so the order of the boxes matters to whoever uses
 * both.
 */
#include "tools/baking/block_grid.hpp"

#include <map>

BlockGrid::BlockGrid(std::vector<std::string> rows, float levelHeight, bool isSecret)
    : _rows(std::move(rows)), _levelHeight(levelHeight), _isSecret(isSecret) {
  if (_rows.empty()) throw std::runtime_error("has no rows");
  for (auto& row : _rows) _width = std::max(_width, int(row.size()));
  for (auto& row : _rows) row.resize(size_t(_width), ' ');
  // Spacers are collected first, because the next step blanks their cells. From then on they count
  // as outside for boxes, walls and doorways.
  _spacers = Cover([&](BlockCell cell) { return At(cell) == '+'; });
  for (auto& row : _rows) std::ranges::replace(row, '+', ' ');
  // In a secret room the doorways get boxes of their own, behind the others. No box mixes doorway
  // and room there, so IsSilent can judge a box by one corner.
  _boxes = Cover([&](BlockCell cell) { return At(cell) != ' ' && !(isSecret && IsOpening(cell)); });
  if (isSecret) std::ranges::copy(Cover([&](BlockCell cell) { return IsOpening(cell); }), std::back_inserter(_boxes));
  ExpectWalls();
  FindOpenings();
}

// Floor, pits and water may not touch a blank on any of their four sides; diagonals aren't looked
// at. Doorways are exempt, since they open to the outside.
void BlockGrid::ExpectWalls() const {
  Each([&](BlockCell cell) {
    if (At(cell) == ' ' || IsWall(cell) || IsOpening(cell)) return;
    for (BlockCell side : Sides)
      if (At(cell + side) == ' ')
        throw std::runtime_error(fmt::format("has no wall beside [{}, {}]", cell.X, Depth() - 1 - cell.Z));
  });
}

char BlockGrid::At(BlockCell cell) const {
  // Rows run southwards but Z runs northwards: in a plan of 5 rows, Z 4 is row 0.
  const int row = Depth() - 1 - cell.Z;
  const bool isInside = cell.X >= 0 && cell.X < _width && row >= 0 && row < Depth();
  return isInside ? _rows[size_t(row)][size_t(cell.X)] : ' ';
}

bool BlockGrid::IsOpening(BlockCell cell) const {
  const char here = At(cell);
  return here == 'E' || here == 'X' || here == 'B';
}

// A digit or dot in a plan says how high the floor is; the letter of a thing doesn't. The thing stands as high as the
// next digit or dot to its left, or to its right if the floor ends before that.
float BlockGrid::HeightOf(BlockCell cell) const {
  auto level = [&](BlockCell at) { return At(at) >= '1' && At(at) <= '9' ? At(at) - '0' : 0; };
  auto known = [&](BlockCell at) { return At(at) == '.' || level(at) > 0; };
  if (known(cell)) return float(level(cell)) * _levelHeight;
  if (IsWater(cell)) return 0;
  // A ramp starts at the lowest floor beside it. Other ramps are skipped, as two neighbours would
  // ask each other without end. If there is no such floor, the height stays Infinity, and
  // UpwardsOf finds no way up.
  if (IsRamp(cell)) {
    float lowest = Infinity;
    for (BlockCell side : Sides)
      if (IsFloor(cell + side) && !IsRamp(cell + side)) lowest = std::min(lowest, HeightOf(cell + side));
    return lowest;
  }
  // A doorway is as high as the floor it leads to. Its other half is skipped, since that one has
  // no height of its own either.
  if (IsOpening(cell)) {
    for (BlockCell side : Sides)
      if (IsFloor(cell + side) && !IsOpening(cell + side)) return HeightOf(cell + side);
    return 0;
  }
  // In "2ab#", b walks left past a to the 2 and stands at 2.5 m if a level is 1.25 m. A ramp ends
  // the walk, because the floor beyond it has another height.
  for (int step : {-1, 1})
    for (BlockCell at = cell + BlockCell{step, 0}; IsFloor(at) && !IsRamp(at); at = at + BlockCell{step, 0})
      if (known(at)) return float(level(at)) * _levelHeight;
  return 0;
}

// A ramp climbs exactly one level: the floor on one side must be a level above its lower end, and
// the floor on the opposite side level with that end. With "." to the west and "1" to the east,
// the result is {1, 0}.
BlockCell BlockGrid::UpwardsOf(BlockCell ramp) const {
  auto isAt = [&](BlockCell cell, float height) {
    return IsFloor(cell) && !IsRamp(cell) && std::abs(HeightOf(cell) - height) < 0.1f;
  };
  const float low = HeightOf(ramp);
  for (BlockCell side : Sides)
    if (isAt(ramp + side, low + _levelHeight) && isAt(ramp + side * -1, low)) return side;
  throw std::runtime_error(fmt::format("has a ramp at [{}, {}] that leads nowhere", ramp.X, Depth() - 1 - ramp.Z));
}

// In a plan 4 cells wide, the cell with X 0 has its middle at (0.5 - 2) * 2.5 = -3.75 m.
Vec3 BlockGrid::MiddleOf(BlockCell cell) const {
  return {(float(cell.X) + 0.5f - float(_width) / 2) * CellSize, HeightOf(cell),
          (float(cell.Z) + 0.5f - float(Depth()) / 2) * CellSize};
}

// Max is exclusive, so the two edges average to the middle without adding half a cell. The height
// is left at 0, since the cells may differ in theirs.
Vec3 BlockGrid::MiddleOf(const RectInt& cells) const {
  return {(float(cells.Min.X + cells.Max.X) - float(_width)) / 2 * CellSize, 0,
          (float(cells.Min.Y + cells.Max.Y) - float(Depth())) / 2 * CellSize};
}

float BlockGrid::HighestFloor() const {
  float highest = 0;
  Each([&](BlockCell cell) {
    if (IsFloor(cell)) highest = std::max(highest, HeightOf(cell));
  });
  return highest;
}

void BlockGrid::Each(FunctionRef<void(BlockCell)> visit) const {
  for (int z = Depth(); z-- > 0;)
    for (int x = 0; x < _width; ++x) visit({x, z});
}

// Takes the largest rectangle of the cells that are left, again and again. Each round removes at
// least one cell, so it ends; if nothing is wanted, the result is empty.
std::vector<RectInt> BlockGrid::Cover(FunctionRef<bool(BlockCell)> wanted) const {
  std::set<BlockCell> left;
  Each([&](BlockCell cell) {
    if (wanted(cell)) left.insert(cell);
  });
  // Grows northwards from a south-western corner, never wider than the narrowest row so far. Rows
  // of 3, 3 and 1 cells offer areas of 3, 6 and 3, so the first two rows win.
  auto largestFrom = [&](BlockCell start) {
    RectInt best;
    int widest = _width;
    for (int z = start.Z; widest > 0; ++z) {
      int width = 0;
      while (width < widest && left.contains({start.X + width, z})) ++width;
      widest = width;
      const RectInt here{{start.X, start.Z}, {start.X + width, z + 1}};
      if (here.Width() * here.Height() > best.Width() * best.Height()) best = here;
    }
    return best;
  };
  std::vector<RectInt> cover;
  while (!left.empty()) {
    RectInt best;
    for (BlockCell start : left)
      if (const RectInt here = largestFrom(start); here.Width() * here.Height() > best.Width() * best.Height())
        best = here;
    std::erase_if(left, [&](BlockCell cell) { return best.Contains({cell.X, cell.Z}); });
    cover.push_back(best);
  }
  return cover;
}

// Comparing heights exactly is fine here, because equal levels come from the same multiplication.
// The set sorts them, so the lowest ground comes first.
std::vector<BlockGrid::Ground> BlockGrid::Grounds() const {
  auto isLevel = [&](BlockCell cell) { return IsFloor(cell) && !IsRamp(cell); };
  std::set<float> heights;
  Each([&](BlockCell cell) {
    if (isLevel(cell)) heights.insert(HeightOf(cell));
  });
  std::vector<Ground> grounds;
  for (float height : heights)
    for (const RectInt& cells : Cover([&](BlockCell cell) { return isLevel(cell) && HeightOf(cell) == height; }))
      grounds.push_back({cells, height});
  return grounds;
}

// Pairs the cells of doorways. Cells come in reading order, so the partner of a new cell lies to
// its east or south, which is where `along` points.
void BlockGrid::FindOpenings() {
  std::set<BlockCell> used;
  Each([&](BlockCell cell) {
    if (!IsOpening(cell) || used.contains(cell)) return;
    for (int side = 0; side < 4; ++side) {
      const BlockCell out = Sides[side], along{std::abs(out.Z), -std::abs(out.X)};  // `along` goes in reading order
      const BlockCell next = cell + along;
      // Both halves need the same letter and a blank on the same outer side. In a row of three,
      // the third cell finds no partner and throws.
      if (At(cell + out) != ' ' || At(next + out) != ' ' || At(next) != At(cell)) continue;
      used.insert({cell, next});
      // Half a cell outwards leads from the middle of the cells to their outer edge.
      const Vec3 step = Vec3{float(out.X), 0, float(out.Z)} * (CellSize / 2);
      const char letter = At(cell);
      _openings.push_back({cell, next, Facing(side),
                           letter == 'E'   ? ConnectorFlags::Entrance
                           : letter == 'X' ? ConnectorFlags::Exit
                                           : ConnectorFlags::All,
                           (MiddleOf(cell) + MiddleOf(next)) * 0.5f + step});
      return;
    }
    throw std::runtime_error(fmt::format("has half a doorway at [{}, {}]", cell.X, Depth() - 1 - cell.Z));
  });
}

// The walls that are connected to the edge of the room. Others stand free inside.
std::set<BlockCell> BlockGrid::OuterWalls() const {
  // Spreads from the walls that touch a blank to the walls beside them. Walls that only meet
  // diagonally aren't connected.
  std::set<BlockCell> outer;
  std::vector<BlockCell> open;
  auto take = [&](BlockCell cell) {
    if (IsWall(cell) && outer.insert(cell).second) open.push_back(cell);
  };
  Each([&](BlockCell cell) {
    for (BlockCell side : Sides)
      if (At(cell + side) == ' ') take(cell);
  });
  while (!open.empty()) {
    const BlockCell cell = open.back();
    open.pop_back();
    for (BlockCell side : Sides) take(cell + side);
  }
  return outer;
}

// Notes for each wall which boxes look at it and in which direction, then joins walls with equal
// notes into pieces. Inner walls get no sides.
std::vector<BlockGrid::WallPiece> BlockGrid::Walls() const {
  constexpr int reach = 2;  // cells behind a wall that it can hide from the camera
  const auto outer = OuterWalls();
  std::map<BlockCell, std::set<WallPiece::Side>> sides, corners;
  std::set<BlockCell> seen;  // walls beside open ground: the others are inside the rock
  auto boxOf = [&](BlockCell cell) {
    return int(std::ranges::find_if(_boxes,
                                    [&](auto& box) {
                                      return box.Contains({cell.X, cell.Z});
                                    }) -
               _boxes.begin());
  };
  auto lookFrom = [&](BlockCell cell, BlockCell way) {
    for (int step = 1; step <= reach; ++step) {
      const BlockCell wall = cell + way * step;
      if (At(wall) == ' ') return;
      if (!IsWall(wall)) continue;
      if (step == 1) seen.insert(wall);
      // A corner counts only if no floor faces it straight on, so the four sides must be looked at
      // before the diagonals.
      const bool isCorner = way.X && way.Z;
      if (!outer.contains(wall) || (isCorner && !sides[wall].empty())) return;
      if (!isCorner) sides[wall].insert({boxOf(cell), way});
      // Kept apart from `sides` until the end: an entry there would make the next diagonal look at
      // this corner return early.
      if (isCorner)
        corners[wall].insert({{boxOf(cell), {way.X, 0}}, {boxOf(cell), {0, way.Z}}});  // corners hide with either wall
      return;
    }
  };
  auto look = [&](std::span<const BlockCell> ways) {
    Each([&](BlockCell cell) {
      if (IsWall(cell) || At(cell) == ' ') return;
      for (BlockCell way : ways) lookFrom(cell, way);
    });
  };
  constexpr BlockCell diagonals[]{{1, 1}, {1, -1}, {-1, -1}, {-1, 1}};
  look(Sides);
  look(diagonals);
  for (auto& [wall, both] : corners) sides[wall] = both;

  auto footOf = [&](const RectInt& cells) {
    float highest = 0;
    // Goes one cell beyond the rectangle on every side; Max is exclusive, hence the <=.
    for (int x = cells.Min.X - 1; x <= cells.Max.X; ++x)
      for (int z = cells.Min.Y - 1; z <= cells.Max.Y; ++z)
        if (IsFloor({x, z})) highest = std::max(highest, HeightOf({x, z}));
    return highest;
  };
  std::vector<WallPiece> pieces;
  std::set<BlockCell> done;
  Each([&](BlockCell cell) {
    if (!seen.contains(cell) || done.contains(cell)) return;
    const bool isInner = !outer.contains(cell);
    // The reference stays valid although sides[other] below may add entries, because a map doesn't
    // move its elements.
    const auto& own = sides[cell];
    // Covers all walls of the same kind in the whole room at once, so `done` keeps the later ones
    // from being added again.
    const auto cover = Cover([&](BlockCell other) {
      return seen.contains(other) && outer.contains(other) != isInner && sides[other] == own;
    });
    for (const RectInt& cells : cover) {
      pieces.push_back({cells, own, isInner, footOf(cells)});
      for (int x = cells.Min.X; x < cells.Max.X; ++x)
        for (int z = cells.Min.Y; z < cells.Max.Y; ++z) done.insert({x, z});
    }
  });
  return pieces;
}

Vec3 BlockTurn::operator*(Vec3 point) const {
  // One quarter turn takes north (0, 1) to east (1, 0).
  for (int i = 0; i < Quarters; ++i) point = {point.Z, point.Y, -point.X};
  return point;
}

Bounds BlockTurn::operator*(const Bounds& box) const {
  // Turned corners are no longer the least and the greatest. From (0, 0) to (2, 5) in X and Z, one
  // quarter turn gives (0, 0) and (5, -2), which are sorted into (0, -2) and (5, 0).
  const Vec3 a = *this * box.Min, b = *this * box.Max;
  return {::Min(a, b), ::Max(a, b)};
}
