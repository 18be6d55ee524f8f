#include "engine/ui/screen_space.hpp"

Vec2 ScreenSpace::Of(Vec3 world, const Camera*) { return {world.X, world.Y}; }

std::optional<Vec2> ScreenSpace::ToPlane(const Transform& plane, Vec2 screen, const Camera*) {
  const Mat4 inverse = Inverse(plane.ToWorldMatrix());
  const Vec3 from = inverse.Point({screen.X, screen.Y, 0}), along = inverse.Direction(Vec3::Forward);
  if (std::abs(along.Z) < 1e-12f) return std::nullopt;
  const Vec3 hit = from - along * (from.Z / along.Z);
  return Vec2{hit.X, hit.Y};
}
