// The meshes of a square's ground, made on a worker.
#pragma once
#include <memory>

#include "engine/land/ground_grid.hpp"
#include "engine/physics/collision_mesh.hpp"

struct GroundPiece {
  enum class Use : uint8_t {
    Soil,    // the lowest cover that shows
    Covers,  // the covers above it; x of the texture coordinates is the weight, y the pattern
    Plants,  // the texture coordinates encode the position of the root (see plants.glsl)
    Water,   // the alpha of its colours grows with its depth, up to 7 m
    Foam,    // x of its texture coordinates is 0 at the shore, 1 out on the sea, below 0 under the land
    Floor,   // a collider where people go
    Wilds,   // a collider where people can't go, but arrows and loot can
    Border,  // a collider: the invisible wall between Floor and Wilds
  };
  Use Is;
  std::string Address;  // of the water's material, or the floor's template
  std::vector<Vec3> Positions, Normals;
  std::vector<Vec2> Uvs;
  std::vector<Color32> Colors;
  std::vector<uint32_t> Indices;
  uint32_t ShadowIndices = 0;  // this many of the first indices are steep enough to cast shadows
  std::shared_ptr<const CollisionMesh> Solid;  // null unless the piece is a collider

  bool IsCollider() const { return Is == Use::Floor || Is == Use::Wilds || Is == Use::Border; }
};

struct FoamBand {  // in metres
  float Inside, Outside, Lift;
};

namespace GroundPieces {
void AddFoam(const GroundGrid& grid, FoamBand band, std::vector<GroundPiece>& pieces);
void AddColliders(const GroundGrid& grid, std::vector<GroundPiece>& pieces);
void AddLooks(const GroundGrid& grid, std::vector<GroundPiece>& pieces);
void AddPlants(const GroundGrid& grid, std::vector<GroundPiece>& pieces);
}  // namespace GroundPieces
