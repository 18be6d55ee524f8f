// Finds the ground below a point: the first collider with a GroundMaterialProvider. Other things in between are
// ignored.
#pragma once
#include <optional>

#include "engine/physics/collider.hpp"

bool IsGround(const CastHit& hit);

// Casts a sphere downwards, or a ray if the radius is 0. If the first ten things that it hits aren't ground, it returns
// the last of them.
std::optional<CastHit> CastToGround(Vec3 from, float radius, float reach);
