/*
 * Transforms a box without visiting its eight corners: the absolute matrix entries times the half
 * size give the new half size.
 */
#include "engine/math/bounds.hpp"

Bounds operator*(const Mat4& place, const Bounds& box) {
  // The infinities of Nothing() would add up to NaN.
  if (box.IsEmpty()) return box;
  Vec3 center = place.Point(box.Center()), e = box.Extents();
  auto reach = [&](float x, float y, float z) { return std::abs(x) * e.X + std::abs(y) * e.Y + std::abs(z) * e.Z; };
  const auto& [a, b, c, d] = place.Columns;
  Vec3 half{reach(a.X, b.X, c.X), reach(a.Y, b.Y, c.Y), reach(a.Z, b.Z, c.Z)};
  return {center - half, center + half};
}
