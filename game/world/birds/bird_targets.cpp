/*
 * Measures a patch of ground and picks random landing points on it, by casting a ray down from a
 * random spot on top of its collider.
 */
#include "game/world/birds/bird_targets.hpp"

#include "engine/data/types.hpp"
#include "engine/physics/physics.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "game/world/birds/bird_chance.hpp"

REGISTER_TYPE(AmbientBirdGroundTarget);
REGISTER_TYPE(AmbientBirdPerchTarget);

float AmbientBirdGroundTarget::Area() const {
  const Vec3 size = _collider->WorldBounds().Size();
  return size.X * size.Z;
}

Vec3 AmbientBirdGroundTarget::FindPoint(LayerMask groundLayer) const {
  const Bounds bounds = _collider->WorldBounds();
  const Vec3 onLid{BirdChance::Offset(), 0.5f, BirdChance::Offset()};
  const auto box = Find<BoxCollider>();
  // A box is measured in its own space, so the points stay on a rotated patch; with Size().X = 4
  // they lie from -2 to 2 around its centre.
  const Vec3 top = box ? Tf().ToWorld(box->Center() + box->Size() * onLid) : bounds.Center() + bounds.Size() * onLid;
  const auto ground = Physics::Ray(top, -Vec3::Up, bounds.Size().Y, groundLayer, Triggers::Ignore);
  return ground ? ground->Point : top;
}
