#include "game/combat/character/wall_between.hpp"

#include "engine/physics/physics.hpp"

namespace {
std::optional<CastHit> WallOnTheWay(Vec3 from, Vec3 to) {
  static const LayerMask walls = Layers::Mask({"Default", "skip-navmesh"});
  const Vec3 way = to - from;
  return Physics::Ray(from, Normalized(way), Length(way), walls, Triggers::Ignore);
}
}  // namespace

bool IsWallBetween(Vec3 one, Vec3 other) { return WallOnTheWay(one, other).has_value(); }

bool IsWallBetween(const Transform& one, const Transform& other) {
  constexpr Vec3 BlowHeight{0, 0.9f, 0};  // over the feet
  const auto hit = WallOnTheWay(one.Position() + BlowHeight, other.Position() + BlowHeight);
  return hit && !hit->Collider->Tf().IsUnder(other) && !hit->Collider->Tf().IsUnder(one);
}
