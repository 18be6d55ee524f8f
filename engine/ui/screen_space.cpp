/*
 * Projects world points onto the screen and, the other way, sends a ray through a screen point
 * into a plane's own space, where the plane is simply Z = 0.
 */
#include "engine/ui/screen_space.hpp"

#include "engine/camera/camera.hpp"

Vec2 ScreenSpace::Of(Vec3 world, const Camera* camera) {
  const Vec3 point = camera ? camera->ToScreen(world) : world;
  return {point.X, point.Y};
}

std::optional<Vec2> ScreenSpace::ToPlane(const Transform& plane, Vec2 screen, const Camera* camera) {
  const Ray ray = camera ? camera->ScreenRay(screen) : Ray{{screen.X, screen.Y, 0}, Vec3::Forward};
  const Mat4 inverse = Inverse(plane.ToWorldMatrix());
  const Vec3 from = inverse.Point(ray.Origin), along = inverse.Direction(ray.Direction);
  // The plane is parallel to the ray, or lies behind the camera.
  if (std::abs(along.Z) < 1e-9f || (camera && from.Z * along.Z > 0)) return std::nullopt;
  // From Z = -10 with along.Z = 2 this goes 5 times along, to Z = 0.
  const Vec3 hit = from - along * (from.Z / along.Z);
  return Vec2{hit.X, hit.Y};
}
