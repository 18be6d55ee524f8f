#include "engine/physics/mesh_collider.hpp"

#include <map>
#include <stdexcept>

#include "engine/data/types.hpp"
#include "engine/physics/collision_mesh.hpp"
#include "engine/physics/solid.hpp"

REGISTER_TYPE(MeshCollider);

namespace {
// Colliders of one mesh share what is made of it.
std::shared_ptr<const CollisionMesh> Prepare(const Mesh& mesh, bool isConvex) {
  using Key = std::tuple<uint64_t, uint32_t, bool>;
  static auto& known = *new std::map<Key, std::weak_ptr<const CollisionMesh>>;
  const Key key{mesh.Id(), mesh.Version(), isConvex};
  if (auto found = known.find(key); found != known.end())
    if (auto prepared = found->second.lock()) return prepared;
  auto prepared = std::make_shared<const CollisionMesh>(mesh.Positions, mesh.Indices, isConvex);
  std::erase_if(known, [](auto& entry) { return entry.second.expired(); });
  known[key] = prepared;
  return prepared;
}
}  // namespace

Solid MeshCollider::MakeSolid(Vec3 scale) const {
  if (!_mesh) throw std::invalid_argument("a mesh collider without a mesh");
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
