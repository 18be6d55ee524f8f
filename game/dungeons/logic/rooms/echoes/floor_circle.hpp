// A circle that is drawn on the floor of a room, and ends at its walls.
#pragma once
#include <vector>

#include "engine/math/vector.hpp"

namespace FloorCircle {
std::vector<Vec3> Points(Vec3 centre, float radius, int count);

// Which points to join to one line each. A whole circle is one that comes back to its start.
std::vector<std::vector<int>> Runs(const std::vector<bool>& onFloor);
}  // namespace FloorCircle
