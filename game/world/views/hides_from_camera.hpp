// Whether something solid, for which `fits` returns true, stands between the camera and a place.
#pragma once
#include "engine/camera/camera.hpp"
#include "engine/core/function_ref.hpp"
#include "engine/physics/physics.hpp"

inline bool HidesFromCamera(const Camera& camera, Vec3 place, FunctionRef<bool(const Collider&)> fits) {
  const Vec3 way = camera.Tf().Position() - place;
  std::array<CastHit, 16> hits;
  const int count = Physics::RayAll(place, Normalized(way), Length(way), hits, Layers::DefaultQuery, Triggers::Ignore);
  return std::any_of(hits.begin(), hits.begin() + count, [&](const CastHit& hit) { return fits(*hit.Collider); });
}
