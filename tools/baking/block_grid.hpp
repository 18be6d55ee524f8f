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
  static constexpr BlockCell Sides[]{{0, 1}, {1, 0}, {0, -1}, {-1, 0}};  // as Facing has them

  struct Opening {  // two cells of the outer wall
    BlockCell First, Second;
    ::Facing Facing;
    ConnectorFlags Flags;
    Vec3 Middle;  // of their outer edge
  };
  struct WallPiece {  // cells that are hidden together
    RectInt Cells;
    struct Side {
      int Box;
      BlockCell Outward;  // from the floor of that box to the wall
      auto operator<=>(const Side&) const = default;
    };
    std::set<Side> Sides;
    bool IsInner = false;  // low, and never hidden by its own block
    float Foot = 0;        // the highest floor beside it
  };

  // Throws for what is no room. The doorways of a secret one can be entered without finding it.
  BlockGrid(std::vector<std::string> rows, float levelHeight, bool isSecret = false);

  int Width() const { return _width; }
  int Depth() const { return int(_rows.size()); }
  char At(BlockCell cell) const;  // a blank outside
  bool IsWall(BlockCell cell) const { return At(cell) == '#'; }
  bool IsFloor(BlockCell cell) const { return !IsWall(cell) && !IsPit(cell) && !IsWater(cell) && At(cell) != ' '; }
  bool IsPit(BlockCell cell) const { return At(cell) == '_'; }
  bool IsWater(BlockCell cell) const { return At(cell) == '~'; }
  bool IsOpening(BlockCell cell) const;
  bool IsRamp(BlockCell cell) const { return At(cell) == '/'; }

  float HeightOf(BlockCell cell) const;  // of its floor; of a ramp the lower end; of water 0
  BlockCell UpwardsOf(BlockCell ramp) const;
  Vec3 MiddleOf(BlockCell cell) const;  // on the floor
  Vec3 MiddleOf(const RectInt& cells) const;
  float HighestFloor() const;

  void Each(FunctionRef<void(BlockCell cell)> visit) const;  // row by row, as the plan is written

  // The fewest rectangles that cover the cells; found greedily, which is enough for rooms.
  std::vector<RectInt> Cover(FunctionRef<bool(BlockCell cell)> wanted) const;

  struct Ground {  // level floor
    RectInt Cells;
    float Height;
  };
  std::vector<Ground> Grounds() const;

  const std::vector<RectInt>& Boxes() const { return _boxes; }  // over all that isn't blank
  bool IsSilent(const RectInt& box) const { return _isSecret && IsOpening({box.Min.X, box.Min.Y}); }
  const std::vector<RectInt>& Spacers() const { return _spacers; }  // blank ground that other rooms keep clear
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

// A block and its copies that are turned to the right by so many quarters.
struct BlockTurn {
  int Quarters = 0;
  Vec3 operator*(Vec3 point) const;
  Bounds operator*(const Bounds& box) const;
  Facing operator*(Facing facing) const { return Facing((int(facing) + Quarters) & 3); }
  float Degrees() const { return float(Quarters) * 90; }
};
