// The cells of a room's plan, and what follows from them: rectangles, doorways and pieces of wall. X counts from the
// west and Z from the south; the block's origin is the middle of the plan.
#pragma once
#include <set>
#include <string>
#include <vector>

#include "engine/core/function_ref.hpp"
#include "engine/math/bounds.hpp"
#include "game/dungeons/logic/layout/layout_geometry.hpp"

struct BlockCell {
  int X = 0, Z = 0;
  friend BlockCell operator+(BlockCell a, BlockCell b) { return {a.X + b.X, a.Z + b.Z}; }
  friend BlockCell operator*(BlockCell a, int times) { return {a.X * times, a.Z * times}; }
  auto operator<=>(const BlockCell&) const = default;
};

class BlockGrid {
 public:
  static constexpr float CellSize = 2.5f;
  static constexpr BlockCell Sides[]{{0, 1}, {1, 0}, {0, -1}, {-1, 0}};  // in the order of Facing

  struct Opening {  // a doorway: two cells of the outer wall
    BlockCell First, Second;
    ::Facing Facing;
    ConnectorFlags Flags;
    Vec3 Middle;  // of the two cells' outer edge
  };
  struct WallPiece {  // cells that are hidden together
    RectInt Cells;
    struct Side {
      int Box;
      BlockCell Outward;  // from the floor of that box to the wall
      auto operator<=>(const Side&) const = default;
    };
    std::set<Side> Sides;
    bool IsInner = false;  // low, and never hidden while the hero is in this room
    float Foot = 0;        // the highest floor beside it
  };

  // Throws if the rows don't form a valid room. If `isSecret` is true, a hero who stands in a doorway hasn't entered
  // the room yet.
  BlockGrid(std::vector<std::string> rows, float levelHeight, bool isSecret = false);

  int Width() const { return _width; }
  int Depth() const { return int(_rows.size()); }
  char At(BlockCell cell) const;  // a space outside of the plan
  bool IsWall(BlockCell cell) const { return At(cell) == '#'; }
  bool IsFloor(BlockCell cell) const { return !IsWall(cell) && !IsPit(cell) && !IsWater(cell) && At(cell) != ' '; }
  bool IsPit(BlockCell cell) const { return At(cell) == '_'; }
  bool IsWater(BlockCell cell) const { return At(cell) == '~'; }
  bool IsOpening(BlockCell cell) const;
  bool IsRamp(BlockCell cell) const { return At(cell) == '/'; }

  float HeightOf(BlockCell cell) const;  // of its floor; the lower end of a ramp; 0 for water
  BlockCell UpwardsOf(BlockCell ramp) const;
  Vec3 MiddleOf(BlockCell cell) const;  // on the floor
  Vec3 MiddleOf(const RectInt& cells) const;
  float HighestFloor() const;

  void Each(FunctionRef<void(BlockCell cell)> visit) const;  // row by row, as the plan is written

  // Few rectangles that cover all wanted cells. They are found greedily, which is good enough for rooms.
  std::vector<RectInt> Cover(FunctionRef<bool(BlockCell cell)> wanted) const;

  struct Ground {  // horizontal floor
    RectInt Cells;
    float Height;
  };
  std::vector<Ground> Grounds() const;

  const std::vector<RectInt>& Boxes() const { return _boxes; }  // they cover all cells that aren't blank
  bool IsSilent(const RectInt& box) const { return _isSecret && IsOpening({box.Min.X, box.Min.Y}); }
  const std::vector<RectInt>& Spacers() const { return _spacers; }  // empty ground that other rooms may not cover
  const std::vector<Opening>& Openings() const { return _openings; }
  std::vector<WallPiece> Walls() const;

 private:
  void ExpectWalls() const;
  void FindOpenings();
  std::set<BlockCell> OuterWalls() const;
  std::vector<std::string> _rows;
  int _width = 0;
  float _levelHeight;
  bool _isSecret;
  std::vector<RectInt> _boxes, _spacers;
  std::vector<Opening> _openings;
};

// Turns a block's points and boxes to the right by this many quarter turns.
struct BlockTurn {
  int Quarters = 0;
  Vec3 operator*(Vec3 point) const;
  Bounds operator*(const Bounds& box) const;
  Facing operator*(Facing facing) const { return Facing((int(facing) + Quarters) & 3); }
  float Degrees() const { return float(Quarters) * 90; }
};
