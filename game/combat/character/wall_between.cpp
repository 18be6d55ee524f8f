#include "game/combat/character/wall_between.hpp"

#include "engine/physics/physics.hpp"

namespace {
LayerMask Walls() {
  static const LayerMask walls = Layers::Mask({"Default", "skip-navmesh"});
  return walls;
}
}  // namespace

bool IsWallBetween(Vec3 one, Vec3 other, float radius) {
  const Vec3 way = other - one;
  return Physics::Sweep(Shape::Sphere(radius), one, Normalized(way), Length(way), Walls(), Triggers::Ignore)
      .has_value();
}

bool IsWallBetween(const Transform& one, const Transform& other) {
  constexpr float BlowHeight = 0.9f;  // over the feet
  const Vec3 from = one.Position(), way = other.Position() - from;
  const auto hit = Physics::Ray(from + Vec3::Up * BlowHeight, Normalized(way), Length(way), Walls(), Triggers::Ignore);
  return hit && !hit->Collider->Tf().IsUnder(other) && !hit->Collider->Tf().IsUnder(one);
}
