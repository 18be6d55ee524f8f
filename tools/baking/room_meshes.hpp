// The meshes of a room, which all its turns share.
#pragma once
#include "tools/baking/baked_room.hpp"
#include "tools/baking/record.hpp"

class MeshText;

class RoomMeshes {
 public:
  explicit RoomMeshes(const BakedRoom& room) : _room(room) {}
  Record All() const;

 private:
  Record Floor() const;
  Record Foundation() const;
  Record ClosedFloor() const;  // of a secret room that the hero hasn't found: only its doorways
  Record ClosedFoundation() const;
  Record Wall(const BlockGrid::WallPiece& wall) const;
  Record Water(size_t index) const;

  void AddGround(MeshText& mesh, const RectInt& cells, float height) const;
  void AddFoundation(MeshText& mesh, const BlockGrid::WallPiece& wall) const;
  void AddStairs(MeshText& mesh, BlockCell cell) const;
  void AddTiles(MeshText& mesh, BlockCell cell) const;
  void AddRims(MeshText& mesh, BlockCell cell) const;
  bool ShowsItsSide(BlockCell cell) const;
  bool DropsTo(BlockCell other, BlockCell cell) const;
  void EachFace(const BlockGrid::WallPiece& wall, FunctionRef<void(BlockCell cell, int side)> visit) const;
  const PlanPiece* Choose(const std::vector<PlanPiece>& pieces, BlockCell cell, int salt) const;

  const BakedRoom& _room;
};
