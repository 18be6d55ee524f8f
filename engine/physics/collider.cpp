/*
 * Ties a collider to the physics world and answers questions about it alone. Enabling enters it
 * there, disabling takes it out, and setters report changes through Reshape. The queries rest on
 * PlacedSolid, which joins the MakeSolid and Standing of the derived class.
 */
#include "engine/physics/collider.hpp"

#include "engine/data/types.hpp"
#include "engine/physics/physics.hpp"
#include "engine/physics/world.hpp"

REGISTER_TYPE(Collider);

Collider::Collider() = default;
Collider::~Collider() = default;

void Collider::OnEnabled() { PhysicsWorld::Get().Enter(*this); }
void Collider::OnDisabled() { PhysicsWorld::Get().Leave(*this); }

void Collider::Reshape() {
  // Setters also work while the collider isn't in the world; then there is nobody to tell.
  if (_inWorld) PhysicsWorld::Get().HasChanged(*_inWorld);
}

void Collider::SetTrigger(bool isTrigger) {
  // Setting the same value again causes no update.
  if (std::exchange(_isTrigger, isTrigger) != isTrigger) Reshape();
}
void Collider::SetIncludeLayers(LayerMask layers) {
  if (std::exchange(_includeLayers, layers) != layers) Reshape();
}
void Collider::SetExcludeLayers(LayerMask layers) {
  if (std::exchange(_excludeLayers, layers) != layers) Reshape();
}

Ref<RigidBody> Collider::Body() const { return FindAbove<RigidBody>(true); }

Pose Collider::Standing() const { return PoseOf(*this); }
// Built anew for each query, so it follows the transform at once.
Solid Collider::PlacedSolid() const { return MakeSolid(Tf().Scale()).In(Standing()); }

Bounds Collider::WorldBounds() const { return PlacedSolid().Box(); }
Vec3 Collider::ClosestPoint(Vec3 point) const { return ::ClosestPoint(PlacedSolid(), point); }
bool Collider::Touches(const Shape& shape, const Pose& at) const { return Touch(Solid::Of(shape, at), PlacedSolid()); }

std::optional<CastHit> Collider::Ray(Vec3 from, Vec3 direction, float length) const {
  direction = CastDirection(from, direction, length);
  if (direction == Vec3::Zero) return std::nullopt;
  // Tests this solid only; layers and the trigger setting play no part.
  auto hit = RayHit(PlacedSolid(), from, direction, length);
  if (!hit) return std::nullopt;
  return CastHit{const_cast<Collider*>(this), hit->Point, hit->Normal, hit->Distance};
}

void Collider::Describe(Fields& f) {
  f("isTrigger", _isTrigger);
  f("includeLayers", _includeLayers);
  f("excludeLayers", _excludeLayers);
}
