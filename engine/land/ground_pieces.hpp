// The meshes of a square's ground, made on a worker.
#pragma once
#include <memory>

#include "engine/land/ground_grid.hpp"
#include "engine/physics/collision_mesh.hpp"

struct GroundPiece {
  enum class Use : uint8_t {
    Soil,    // the lowest cover that shows
    Covers,  // those above it; x of their texture coordinates is their weight, y their pattern
    Plants,  // their texture coordinates tell where their root is (plants.glsl)
    Water,   // the alpha of its colours is its depth
    Foam,    // x of its texture coordinates runs from 0 at the shore to 1 out on the sea
    Floor,   // a collider where people go
    Wilds,   // a collider where only arrows and loot do
    Border,  // a collider: the unseen wall between the two
  };
  Use Is;
  std::string Address;  // of the water's material, or the floor's template
  std::vector<Vec3> Positions, Normals;
  std::vector<Vec2> Uvs;
  std::vector<Color32> Colors;
  std::vector<uint32_t> Indices;
  uint32_t ShadowIndices = 0;  // the first so many are steep enough to throw shadows
  std::shared_ptr<const CollisionMesh> Solid;  // of colliders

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
