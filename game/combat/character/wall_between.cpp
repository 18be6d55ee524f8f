#include "game/combat/character/wall_between.hpp"

#include "engine/physics/physics.hpp"

bool IsWallBetween(const Transform& one, const Transform& other) {
  constexpr float BlowHeight = 0.9f;  // over the feet
  static const LayerMask walls = Layers::Mask({"Default", "skip-navmesh"});
  const Vec3 from = one.Position(), way = other.Position() - from;
  const auto hit = Physics::Ray(from + Vec3::Up * BlowHeight, Normalized(way), Length(way), walls, Triggers::Ignore);
  return hit && !hit->Collider->Tf().IsUnder(other) && !hit->Collider->Tf().IsUnder(one);
}
