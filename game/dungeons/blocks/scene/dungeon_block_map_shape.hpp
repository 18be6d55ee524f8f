// The outline of a block as the dungeon's map draws it: a flat mesh for each of the block's boxes, made on first use.
#pragma once
#include <optional>
#include <string>

#include "engine/core/table.hpp"
#include "engine/scene/scene_object.hpp"
#include "game/dungeons/logic/map/map_shape.hpp"

class DungeonBlockCollider;
class Mesh;

class DungeonBlockMapShape : public Component {
 public:
  const std::string& Grid() const { return _grid; }
  bool HasShape() const { return !_grid.empty(); }

  Ptr<Mesh> TryGetMesh(Ref<DungeonBlockCollider> box);  // in this object's space; null if there is nothing to draw
  const MapShapeMesh* Shape();                          // null if there is no grid, or a damaged one
  void ClearMeshes();

  void Describe(Fields& f) override { f("grid", _grid); }

 private:
  Ptr<Mesh> CutOut(const MapShapeMesh& shape, const DungeonBlockCollider& box) const;

  std::string _grid;  // as MapShapeGrid encodes it
  Table<Ref<DungeonBlockCollider>, Ptr<Mesh>> _meshes;
  std::optional<MapShapeMesh> _shape;
  bool _decoded = false;
};
