/*
 * Gives a collider the solid of its mesh, and lets colliders with the same mesh, version and
 * convexity share one CollisionMesh. SetShape stores the mesh and enters what a worker made ahead
 * into a common map; MakeSolid looks there and builds only what it doesn't find. The map holds
 * weak pointers, so an entry is of use only while something else, such as a collider's _prepared,
 * keeps the CollisionMesh alive.
 */
#include "engine/physics/mesh_collider.hpp"

#include <map>
#include <stdexcept>

#include "engine/data/types.hpp"
#include "engine/physics/collision_mesh.hpp"
#include "engine/physics/solid.hpp"

REGISTER_TYPE(MeshCollider);

namespace {
// Colliders with the same mesh share its CollisionMesh.
struct KnownMeshes {
  using Key = std::tuple<uint64_t, uint32_t, bool>;
  std::map<Key, std::weak_ptr<const CollisionMesh>> All;

  static KnownMeshes& Get() {
    // Never deleted, so it can still be used while other statics are destroyed at exit.
    static auto& known = *new KnownMeshes;
    return known;
  }
  static Key KeyOf(const Mesh& mesh, bool isConvex) { return {mesh.Id(), mesh.Version(), isConvex}; }

  void Add(const Mesh& mesh, const std::shared_ptr<const CollisionMesh>& prepared) {
    // Dead entries are dropped only here, which keeps the map from growing with every mesh ever
    // used.
    std::erase_if(All, [](auto& entry) { return entry.second.expired(); });
    All[KeyOf(mesh, prepared->IsConvex())] = prepared;
  }
};

std::shared_ptr<const CollisionMesh> Prepare(const Mesh& mesh, bool isConvex) {
  KnownMeshes& known = KnownMeshes::Get();
  // An entry can outlast its CollisionMesh: lock() then gives null and the mesh is prepared again.
  if (auto found = known.All.find(KnownMeshes::KeyOf(mesh, isConvex)); found != known.All.end())
    if (auto prepared = found->second.lock()) return prepared;
  auto prepared = std::make_shared<const CollisionMesh>(mesh.Positions, mesh.Indices, isConvex);
  known.Add(mesh, prepared);
  return prepared;
}
}  // namespace

void MeshCollider::SetShape(Ptr<Mesh> mesh, std::shared_ptr<const CollisionMesh> madeAhead) {
  _mesh = mesh;
  if (madeAhead) KnownMeshes::Get().Add(*mesh, madeAhead);
  if (!_prepared) _prepared = std::move(madeAhead);  // an old one is kept: the world uses it until MakeSolid
  Reshape();
}

Solid MeshCollider::MakeSolid(Vec3 scale) const {
  if (!_mesh) throw std::invalid_argument("a mesh collider without a mesh");
  // One zero axis makes the product 0, so a scale of (1, 0, 1) throws too.
  if (!IsFinite(scale) || scale.X * scale.Y * scale.Z == 0)
    throw std::invalid_argument("a mesh collider that is scaled to nothing, or by what is no number");
  _prepared = Prepare(*_mesh, _isConvex);
  return Solid::Of(*_prepared, {}, scale);
}

void MeshCollider::Describe(Fields& f) {
  Collider::Describe(f);
  f("mesh", _mesh);
  f("isConvex", _isConvex);
}
