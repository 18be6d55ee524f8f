// Triangles, in memory for physics, particles and renderers alike.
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

// The lists are public, since many write them; whoever does calls Changed() when he is done. Triangles are seen from
// the side from which they run clockwise. Besides the positions every list may be empty, else it is as long as they
// are.
class Mesh : public Asset, public GpuMirrored, public PreparedAsset {
 public:
  struct SubMesh {                  // drawn with one material
    uint32_t First = 0, Count = 0;  // of the indices
    uint32_t Rough = 0;             // so many of them are enough for its shadow; 0: all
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
  std::vector<Color32> Colors;  // the alpha is how open to the sky the vertex lies
  std::vector<Skin> Skins;
  std::vector<Mat4> BindPoses;  // from the mesh into each bone
  std::vector<BlendShape> BlendShapes;
  std::vector<uint32_t> Indices;
  std::vector<SubMesh> SubMeshes;
  bool Readable = true;  // templates say whether particles may start on it

  const Bounds& Box() const { return _box; }
  void Clear();
  void TakeShape(const Mesh& other);  // all its lists

  // Takes new positions into the bounds, makes one sub-mesh if there is none, and lets renderers fetch the mesh again.
  // Throws std::invalid_argument when the lists don't fit each other.
  void Changed();

  // Of meshes that files describe: they are built from these when loaded.
  std::vector<MeshPart> Parts;
  std::vector<Vec3> Joints;  // where the bones stand at rest, all of them upright
  Terrain Land;
  void Describe(Fields& f) override;
  void Prepare() override;
  static Ptr<Mesh> StandIn(std::string_view key);

 private:
  Bounds _box;
};

// Shapes that need no file, one metre wide, each made once. Their middle is the origin; the plane and the quad have no
// depth.
namespace Meshes {
Ptr<Mesh> Cube();
Ptr<Mesh> Sphere();
Ptr<Mesh> Capsule();   // two metres high
Ptr<Mesh> Cylinder();  // two metres high
Ptr<Mesh> Plane();     // ten metres wide, seen from above
Ptr<Mesh> Quad();      // upright, seen from behind it (towards +z)
}  // namespace Meshes
