// What leaps and rides must know of the cave's water: how high it stands, and which volumes of it are deep.
#pragma once
#include "engine/math/vector.hpp"

class Collider;

namespace HewnCaveWater {
// Above or below a point, of the highest surface there. Else the fallback.
float SurfaceAt(Vec3 point, float fallback);

bool IsDeepBox(const Collider& collider);  // it drowns whoever falls in, and no path leads through
}  // namespace HewnCaveWater
