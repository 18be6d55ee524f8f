// Simple solids for queries, which find what they touch at a place or along a sweep.
#pragma once
#include "engine/math/pose.hpp"

struct Shape {
  static constexpr Shape Sphere(float radius) { return {.Radius = radius}; }
  static constexpr Shape Capsule(Vec3 a, Vec3 b, float radius) { return {.A = a, .B = b, .Radius = radius}; }
  static constexpr Shape Box(Vec3 halfSize) { return {.HalfSize = halfSize}; }

  Vec3 A, B;      // of a capsule: the middles of its two round ends
  Vec3 HalfSize;  // of a box; zero for round shapes
  float Radius = 0;
};
