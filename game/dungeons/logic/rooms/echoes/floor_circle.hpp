// A circle that is drawn on the floor of a room, and ends at its walls.
#pragma once
#include <vector>

#include "engine/math/vector.hpp"

namespace FloorCircle {
std::vector<Vec3> Points(Vec3 centre, float radius, int count);

// Splits the points that are on the floor into lines. A whole circle is one line that returns to its start.
std::vector<std::vector<int>> Runs(const std::vector<bool>& onFloor);
}  // namespace FloorCircle
