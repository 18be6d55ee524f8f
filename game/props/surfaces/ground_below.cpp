/*
 * Casts downwards again and again, each time from just inside the last thing hit, until it meets
 * ground, hits nothing or has used up its casts.
 */
#include "game/props/surfaces/ground_below.hpp"

#include "engine/physics/physics.hpp"
#include "game/props/surfaces/ground_material_provider.hpp"

bool IsGround(const CastHit& hit) { return bool(hit.Collider->Find<GroundMaterialProvider>()); }

static std::optional<CastHit> CastDown(Vec3 from, float radius, float reach) {
  static const LayerMask scenery = Layers::Mask({"Default"});
  if (radius <= 0) return Physics::Ray(from, -Vec3::Up, reach, scenery, Triggers::Ignore);
  return Physics::Sweep(Shape::Sphere(radius), from, -Vec3::Up, reach, scenery, Triggers::Ignore);
}

std::optional<CastHit> CastToGround(Vec3 from, float radius, float reach) {
  constexpr int MostCasts = 10;
  constexpr float IntoIt = 0.05f;  // a cast that starts inside something doesn't hit it
  std::optional<CastHit> hit = CastDown(from, radius, reach);
  for (int cast = 1; hit && !IsGround(*hit) && cast < MostCasts; ++cast) {
    // A hit at distance 0.5 from height 2 starts the next cast at 1.45. That cast gets the full
    // reach again, so the search can go deeper than `reach` in total.
    from.Y -= hit->Distance + IntoIt;
    hit = CastDown(from, radius, reach);
  }
  return hit;
}
