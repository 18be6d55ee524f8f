/*
 * Keeps the lists of a mesh consistent, and makes meshes from described parts or built-in shapes.
 * Whoever fills the lists ends with Changed, which checks them and derives the bounds. Prepare,
 * StandIn and the built-in meshes get there through MeshBuilder::Finish.
 */
#include "engine/render/mesh.hpp"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/assets/assets.hpp"
#include "engine/render/mesh_builder.hpp"

REGISTER_TYPE(Mesh);

void Mesh::Clear() {
  Positions.clear();
  Normals.clear();
  Uvs.clear();
  Colors.clear();
  Skins.clear();
  BindPoses.clear();
  BlendShapes.clear();
  Indices.clear();
  SubMeshes.clear();
}

// Leaves the bounds as they were, so the caller has to call Changed() afterwards.
void Mesh::TakeShape(const Mesh& other) {
  Positions = other.Positions;
  Normals = other.Normals;
  Uvs = other.Uvs;
  Colors = other.Colors;
  Skins = other.Skins;
  BindPoses = other.BindPoses;
  BlendShapes = other.BlendShapes;
  Indices = other.Indices;
  SubMeshes = other.SubMeshes;
}

void Mesh::Changed() {
  auto check = [&](std::string_view what, size_t count) {
    if (count != 0 && count != Positions.size())
      throw std::invalid_argument(
          fmt::format("mesh {}: {} {} for {} positions", AssetName(), count, what, Positions.size()));
  };
  check("normals", Normals.size());
  check("texture coordinates", Uvs.size());
  check("colours", Colors.size());
  check("skin weights", Skins.size());
  for (auto& shape : BlendShapes) {
    check("moves", shape.Moves.size());
    check("bends", shape.Bends.size());
  }
  for (uint32_t index : Indices)
    if (index >= Positions.size())
      throw std::invalid_argument(
          fmt::format("mesh {}: index {} of {} positions", AssetName(), index, Positions.size()));
  // This sub-mesh covers the indices of this moment. Whoever adds more later must clear or update
  // SubMeshes too, or the new triangles belong to none.
  if (SubMeshes.empty()) SubMeshes.push_back({0, uint32_t(Indices.size())});
  // Added in 64 bits, since First 4294967295 and Count 2 would wrap around to 1 in 32 bits and
  // pass.
  for (auto& part : SubMeshes)
    if (uint64_t(part.First) + part.Count > Indices.size())
      throw std::invalid_argument(fmt::format("mesh {}: a sub-mesh ends behind the indices", AssetName()));

  // Nothing() is the start for With(); without positions it would remain as the result, so an
  // empty mesh gets plain bounds instead.
  _box = Positions.empty() ? Bounds() : Bounds::Nothing();
  for (Vec3 position : Positions) _box = _box.With(position);
  Touch();
}

void Mesh::Describe(Fields& f) {
  f("parts", Parts);
  f("joints", Joints);
  f("land", Land);
  f("readable", Readable);
}

void Mesh::Prepare() {
  // A mesh without parts keeps its lists, which code may have filled.
  if (Parts.empty()) return;
  Clear();
  MeshBuilder builder(*this);
  for (auto& part : Parts) builder.Add(part);
  // The bones stand upright, so the way from the mesh into a bone is a plain move: a joint at
  // height 1.5 gives -1.5. This comes before Finish(), so that the update it causes includes the
  // poses.
  for (Vec3 joint : Joints) BindPoses.push_back(Mat4::Placed(joint * -1.f, {}));
  builder.Finish();
}

Ptr<Mesh> Mesh::StandIn(std::string_view key) {
  auto mesh = Assets::Create<Mesh>(std::string(key));
  MeshBuilder builder(*mesh);
  builder.Add({.Paint = "missing"});
  builder.Finish();
  return mesh;
}

namespace {
template <class F> Ptr<Mesh> Built(std::string name, F build) {
  auto mesh = Assets::Create<Mesh>(std::move(name));
  MeshBuilder builder(*mesh);
  build(builder);
  builder.Finish();
  return mesh;
}
// The mesh is never freed: at exit, its destructor might need objects that are already destroyed.
template <class F> Ptr<Mesh> Once(std::string name, F build) {
  // Each lambda has a type of its own, so each caller gets its own instance of this template and
  // thus its own static mesh. With plain function pointers of one type, all would share the first
  // mesh.
  static auto& mesh = *new Ptr<Mesh>(Built(std::move(name), build));
  return mesh;
}
}  // namespace

Ptr<Mesh> Meshes::Cube() {
  return Once("cube", [](MeshBuilder& b) { b.Box(Vec3::One); });
}
Ptr<Mesh> Meshes::Sphere() {
  return Once("sphere", [](MeshBuilder& b) { b.Sphere(Vec3::One, 32); });
}
Ptr<Mesh> Meshes::Capsule() {
  return Once("capsule", [](MeshBuilder& b) { b.Capsule(1, 2, 16); });
}
Ptr<Mesh> Meshes::Cylinder() {
  return Once("cylinder", [](MeshBuilder& b) { b.Cylinder({1, 2, 1}, 1, 16); });
}
Ptr<Mesh> Meshes::Plane() {
  return Once("plane", [](MeshBuilder& b) { b.Plane({10, 10}); });
}
Ptr<Mesh> Meshes::Quad() {
  return Once("quad",
              [](MeshBuilder& b) { b.Quad({-0.5f, -0.5f, 0}, {-0.5f, 0.5f, 0}, {0.5f, 0.5f, 0}, {0.5f, -0.5f, 0}); });
}
