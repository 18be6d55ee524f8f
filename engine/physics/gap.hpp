// How far two convex solids are from each other.
#pragma once
#include "engine/physics/solid.hpp"

struct Gap {
  float Distance = 0;  // 0 or less if they overlap, but never less than minus the sum of their radii
  Vec3 Normal;         // from the second to the first; zero if they overlap by more than their round edges
  Vec3 Point;          // on the second, nearest to the first
  bool IsDeep() const { return Normal == Vec3::Zero; }
};

// If the distance is above `within`, only a lower bound of it is returned, without a Point: that is faster.
Gap GapBetween(const Solid& a, const Solid& b, float within = Infinity);

struct ClosestOnTriangle {
  float A, B, C;  // barycentric coordinates
};
ClosestOnTriangle ClosestToOrigin(Vec3 a, Vec3 b, Vec3 c);
