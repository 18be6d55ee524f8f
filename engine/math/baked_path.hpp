// A path through space, baked into nine curves: where something is on it, and how it is turned there.
//
// In files it is a list of points that it passes at constant speed, or the curves themselves.
#pragma once
#include <array>

#include "engine/math/curve.hpp"
#include "engine/math/pose.hpp"

struct BakedPath {
  std::array<Curve, 3> Position, Forward, Up;  // x, y and z for places from 0 to 1; Before and After apply beyond
  float Length = 0;                            // in metres

  Pose At(float place) const;

  // A path through these points. It repeats if it ends where it starts.
  static BakedPath Through(const std::vector<Vec3>& points, Vec3 up = Vec3::Up);
  friend bool operator==(const BakedPath&, const BakedPath&) = default;
};
void ReadValue(BakedPath& to, const JsonNode& from, DataReader& reader);
void WriteValue(const BakedPath& from, DataWriter& writer);
