// Finds the ground below a point: whatever says what it is made of. Stones and people in between are looked through.
#pragma once
#include <optional>

#include "engine/physics/collider.hpp"

bool IsGround(const CastHit& hit);

// With a radius of 0 it is a ray. Where ten things lie on one another it gives up, with the last of them.
std::optional<CastHit> CastToGround(Vec3 from, float radius, float reach);
