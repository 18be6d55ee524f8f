// A triangle mesh. It stays in memory, since physics and particles use it as well as renderers.
#pragma once
#include <array>
#include <cstdint>
#include <span>
#include <vector>

#include "engine/assets/asset.hpp"
#include "engine/assets/prepared_asset.hpp"
#include "engine/core/name.hpp"
#include "engine/math/bounds.hpp"
#include "engine/math/color.hpp"
#include "engine/render/gpu_mirrored.hpp"
#include "engine/render/mesh_part.hpp"
#include "engine/render/terrain.hpp"

// The lists are public, since many callers write them: call Changed() afterwards. A triangle is visible from the side
// on which its corners run clockwise. Normals, Uvs, Colors and Skins are either empty or as long as Positions.
class Mesh : public Asset, public GpuMirrored, public PreparedAsset {
 public:
  struct SubMesh {                  // drawn with one material
    uint32_t First = 0, Count = 0;  // of the indices
    uint32_t Rough = 0;             // how many of them, from First on, its shadow needs; 0: all
  };
  struct Skin {  // the bones that a vertex follows; the weights sum up to 255
    std::array<uint8_t, 4> Bones{}, Weights{255, 0, 0, 0};
  };
  struct BlendShape {
    Name Label;
    std::vector<Vec3> Moves, Bends;  // of positions and normals, at full weight
  };

  std::vector<Vec3> Positions, Normals;
  std::vector<Vec2> Uvs;
  std::vector<Color32> Colors;  // alpha: visible share of the sky; for water, its depth; for unlit shaders, opacity
  std::vector<Skin> Skins;
  std::vector<Mat4> BindPoses;  // from the mesh into each bone
  std::vector<BlendShape> BlendShapes;
  std::vector<uint32_t> Indices;
  std::vector<SubMesh> SubMeshes;
  bool Readable = true;  // whether particles may start on it; nothing reads it yet

  const Bounds& Box() const { return _box; }
  void Clear();
  void TakeShape(const Mesh& other);  // copies all lists above

  // Updates the bounds, adds a sub-mesh of all triangles if there is none, and has the graphics card's copy updated.
  // Throws std::invalid_argument if the lists have different lengths or an index is out of range.
  void Changed();

  // A mesh that is described in a file is built from these when it is loaded.
  std::vector<MeshPart> Parts;
  std::vector<Vec3> Joints;  // where the bones stand at rest, all of them upright
  Terrain Land;
  void Describe(Fields& f) override;
  void Prepare() override;
  static Ptr<Mesh> StandIn(std::string_view key);

 private:
  Bounds _box;
};

// Built-in meshes, each made once, one metre wide unless noted. Their middle is the origin; the plane and the quad are
// flat.
namespace Meshes {
Ptr<Mesh> Cube();
Ptr<Mesh> Sphere();
Ptr<Mesh> Capsule();   // two metres high
Ptr<Mesh> Cylinder();  // two metres high
Ptr<Mesh> Plane();     // ten metres wide, seen from above
Ptr<Mesh> Quad();      // upright, visible to a viewer who looks towards +z
}  // namespace Meshes
