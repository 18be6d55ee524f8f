// How far two convex solids are from each other.
#pragma once
#include "engine/physics/solid.hpp"

struct Gap {
  float Distance = 0;  // below 0 as far as their round edges reach into each other
  Vec3 Normal;         // from the second to the first; none if they are deeper in each other
  Vec3 Point;          // on the second, nearest to the first
  bool IsDeep() const { return Normal == Vec3::Zero; }
};

// Whoever needs no exact distance above `within` gets an answer sooner.
Gap GapBetween(const Solid& a, const Solid& b, float within = Infinity);

struct ClosestOnTriangle {
  float A, B, C;  // shares of the corners
};
ClosestOnTriangle ClosestToOrigin(Vec3 a, Vec3 b, Vec3 c);
