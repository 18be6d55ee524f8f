// Turns the plan of a room into content: its meshes, and for each of its turns a scene and the template of the block.
#pragma once
#include "tools/baking/block_grid.hpp"
#include "tools/baking/block_plan.hpp"
#include "tools/baking/record.hpp"

class BlockBaker {
 public:
  BlockBaker(const BlockPlan& plan, const BlockTheme& theme);

  static std::string SceneOf(const std::string& copyName) { return "Scene-" + copyName; }
  Record Meshes() const;
  Record SceneFor(int turn, std::vector<std::string>& problems) const;
  Record TemplateFor(int turn, const Record& metadata) const;

  // What follows from the plan alone. What stands in the room is measured.
  BlockMetadata MetadataFor(int turn) const;

 private:
  Record FloorMesh() const;
  Record FoundationMesh() const;
  Record WallMesh(const BlockGrid::WallPiece& wall) const;
  void EachFace(const BlockGrid::WallPiece& wall, FunctionRef<void(BlockCell cell, int side)> visit) const;
  Record Block(int turn) const;
  void AddGround(Record::List& children, int turn) const;
  Record HiderOf(int turn) const;
  Record MarkAt(BlockCell cell, const PlanMark& mark, int turn) const;
  Record ObjectAt(const JsonNode& object, int index, int turn) const;
  std::string MapGridFor(int turn) const;
  Bounds BoundsOf(const RectInt& cells) const;
  const PlanPiece* Choose(const std::vector<PlanPiece>& pieces, BlockCell cell, int salt) const;

  const BlockPlan& _plan;
  const BlockTheme& _theme;
  BlockGrid _grid;
  std::vector<BlockGrid::WallPiece> _walls;
};
