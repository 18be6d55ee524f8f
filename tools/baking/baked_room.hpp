// A room while it is baked: its plan, its theme, and what follows from the plan's cells.
#pragma once
#include "tools/baking/block_grid.hpp"
#include "tools/baking/block_plan.hpp"

// Keeps references to the plan and the theme, so both must outlive it.
struct BakedRoom {
  BakedRoom(const BlockPlan& plan, const BlockTheme& theme)
      : Plan(plan), Theme(theme), Grid(plan.Rows, theme.LevelHeight, plan.Role == BlockRole::Secret) {}

  const BlockPlan& Plan;
  const BlockTheme& Theme;
  // Must stay declared before Walls and Waters: members are initialized in this order, and both
  // are computed from the grid.
  BlockGrid Grid;
  std::vector<BlockGrid::WallPiece> Walls = Grid.Walls();
  std::vector<RectInt> Waters = Grid.Cover([this](BlockCell cell) { return Grid.IsWater(cell); });

  static std::string SceneOf(const std::string& copyName) { return "Scene-" + copyName; }
  static std::string WaterSceneOf(const std::string& copyName) { return "WaterScene-" + copyName; }
  std::string MeshOf(const BlockGrid::WallPiece& wall) const {
    // Named by the wall's lowest cell: in the room "crypt", a wall that starts at 3, 0 gives
    // "crypt-wall-3-0". Moving that corner in the plan changes the name.
    return fmt::format("{}-wall-{}-{}", Plan.Name, wall.Cells.Min.X, wall.Cells.Min.Y);
  }
  std::string MeshOfWater(size_t index) const { return fmt::format("{}-water-{}", Plan.Name, index); }
  float HeightOf(const BlockGrid::WallPiece& wall) const {
    return wall.Foot + (wall.IsInner ? Theme.InnerHeight : Theme.WallHeight);
  }
};
