// How high the cave's water stands, and which volumes of it are deep: for enemies that leap out of it, ashore or onto
// the raft.
#pragma once
#include "engine/math/vector.hpp"

class Collider;

namespace HewnCaveWater {
// Height of the highest surface above or below a point, or the fallback if there is none.
float SurfaceAt(Vec3 point, float fallback);

bool IsDeepBox(const Collider& collider);  // it drowns whoever falls in, and enemies' paths avoid it
}  // namespace HewnCaveWater
