// What the rules of the quarry's moving gear have in common.
#pragma once
#include <algorithm>

#include "engine/math/scalar.hpp"
#include "engine/math/vector.hpp"

namespace EchoesMarks {
// Returns how many marks lie between two times. There is a mark at `first`, and one every `step` from there. 0 if time
// runs backwards.
inline int Passed(float from, float to, float step, float first = 0) {
  return std::max(0, FloorToInt((to - first) / step) - FloorToInt((from - first) / step));
}

// Returns the point relative to somebody who stands in the centre and looks along the yaw.
inline Vec3 SeenFrom(Vec3 centre, float yaw, Vec3 point) {
  const Vec3 offset = point - centre;
  const float cos = std::cos(ToRadians(yaw)), sin = std::sin(ToRadians(yaw));
  return {offset.X * cos - offset.Z * sin, offset.Y, offset.X * sin + offset.Z * cos};
}
}  // namespace EchoesMarks
