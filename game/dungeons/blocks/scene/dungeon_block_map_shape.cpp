/*
 * Decodes a block's baked grid into one outline, then cuts a flat mesh out of it for each box that
 * is asked for. Both results are cached until ClearMeshes, after which the next request starts
 * from the grid again.
 */
#include "game/dungeons/blocks/scene/dungeon_block_map_shape.hpp"

#include "engine/assets/assets.hpp"
#include "engine/render/mesh.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_collider.hpp"

REGISTER_TYPE(DungeonBlockMapShape);

const MapShapeMesh* DungeonBlockMapShape::Shape() {
  constexpr int CornerCuts = 4;  // splits each side of a cell, so that cut corners are too small to distort doorways
  // The flag is set before decoding, so a damaged grid is tried and logged once, not at each
  // request.
  if (!std::exchange(_decoded, true)) {
    if (auto grid = MapShapeGrid::TryDecode(_grid))
      _shape = MapShapeMesher::Build(grid->Finer(CornerCuts));
    else if (HasShape())
      Log::Error(this,
                 "[DungeonBlockMapShape] {}: the baked map shape does not decode; the map falls back to the block's "
                 "boxes",
                 Object().Name);
  }
  return _shape ? &*_shape : nullptr;
}

Ptr<Mesh> DungeonBlockMapShape::TryGetMesh(Ref<DungeonBlockCollider> box) {
  if (!box || !box->Find<Collider>()) return nullptr;
  if (!_meshes.Has(box)) {
    const MapShapeMesh* shape = Shape();
    if (!shape) return nullptr;
    // An empty cut-out is stored as well, so a box outside the outline isn't cut again; the caller
    // gets null for it.
    _meshes[box] = CutOut(*shape, *box);
  }
  const Ptr<Mesh>& mesh = _meshes[box];
  return mesh->Positions.empty() ? nullptr : mesh;
}

Ptr<Mesh> DungeonBlockMapShape::CutOut(const MapShapeMesh& shape, const DungeonBlockCollider& box) const {
  const Bounds world = box.WorldBounds();
  // A turned block can swap the corners, hence the min and max below. In a block at the origin
  // turned by 180 degrees, world X from 2 to 5 becomes -2 and -5.
  const Vec3 a = Tf().ToLocal(world.Min), b = Tf().ToLocal(world.Max);
  const MapShapeMesh part =
      MapShapeMesher::Clip(shape, std::min(a.X, b.X), std::min(a.Z, b.Z), std::max(a.X, b.X), std::max(a.Z, b.Z));
  auto mesh = Assets::Create<Mesh>(Object().Name + " map shape " + box.Object().Name);
  const float height = (a.Y + b.Y) / 2;
  for (size_t i = 0; i < part.X.size(); ++i) mesh->Positions.emplace_back(part.X[i], height, part.Z[i]);
  mesh->Indices.assign(part.Triangles.begin(), part.Triangles.end());
  mesh->Changed();
  return mesh;
}

void DungeonBlockMapShape::ClearMeshes() {
  _meshes.Clear();
  _shape.reset();
  _decoded = false;
}
