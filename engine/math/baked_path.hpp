// A way through space, baked into nine curves: where something is on it, and how it is turned there.
//
// In files it is a list of points that it passes at an even speed, or the curves themselves.
#pragma once
#include <array>

#include "engine/math/curve.hpp"
#include "engine/math/pose.hpp"

struct BakedPath {
  std::array<Curve, 3> Position, Forward, Up;  // x, y and z, over 0 to 1; beyond, as the curves say
  float Length = 0;                            // in metres

  Pose At(float place) const;

  // If it ends where it starts, it goes round and round.
  static BakedPath Through(const std::vector<Vec3>& points, Vec3 up = Vec3::Up);
  friend bool operator==(const BakedPath&, const BakedPath&) = default;
};
void ReadValue(BakedPath& to, const JsonNode& from, DataReader& reader);
void WriteValue(const BakedPath& from, DataWriter& writer);
