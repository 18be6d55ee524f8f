/*
 * Answers questions about an outline by walking its edges, where edge i runs from the corner
 * before i to corner i. The index wraps around, so the closing edge from the last corner to the
 * first is included. Nothing is kept between calls.
 */
#include "game/ui/kit/graphics/polygon_geometry.hpp"

namespace PolygonGeometry {
static float Cross(Vec2 a, Vec2 b) { return a.X * b.Y - a.Y * b.X; }
// Adding the size first keeps the unsigned index from going below zero: with 4 points, i = 0 gives
// 3. The outline must not be empty, as the remainder would then divide by zero.
static Vec2 Before(Outline points, size_t i) { return points[(i + points.size() - 1) % points.size()]; }

float Area(Outline points) {
  float twice = 0;
  for (size_t i = 0; i < points.size(); ++i) twice += Cross(Before(points, i), points[i]);
  return twice / 2;
}

bool InsideTriangle(Vec2 a, Vec2 b, Vec2 c, Vec2 p) {
  return Cross(c - b, p - b) >= 0 && Cross(b - a, p - a) >= 0 && Cross(a - c, p - c) >= 0;
}

bool IsPointInsidePolygon(Vec2 point, Outline polygon) {
  bool inside = false;
  for (size_t i = 0; i < polygon.size(); ++i) {
    const Vec2 to = polygon[i], from = Before(polygon, i);
    // Skips an edge that doesn't cross the height of the point. This also drops horizontal edges,
    // so the division below is never by zero.
    if ((point.Y < to.Y) == (point.Y < from.Y)) continue;
    if (point.X < to.X + (point.Y - to.Y) * (from.X - to.X) / (from.Y - to.Y)) inside = !inside;
  }
  return inside;
}

bool LineSegmentsIntersect(Vec2 a, Vec2 b, Vec2 c, Vec2 d) {
  const float denominator = Cross(b - a, d - c);
  if (denominator == 0) return false;
  // s is the share of the way from a to b at which the two lines meet, t the share from c to d.
  const float s = Cross(d - c, a - c) / denominator, t = Cross(b - a, a - c) / denominator;
  return s >= 0 && s <= 1 && t >= 0 && t <= 1;
}

bool IsRectIntersectingPolygon(const Rect& rect, Outline polygon, const Rect& bounds) {
  if (!rect.Touches(bounds)) return false;
  const Vec2 corners[]{rect.Min, {rect.Min.X, rect.Max.Y}, rect.Max, {rect.Max.X, rect.Min.Y}};
  if (std::ranges::any_of(polygon, [&](Vec2 point) { return rect.Contains(point); })) return true;
  if (std::ranges::any_of(corners, [&](Vec2 corner) { return IsPointInsidePolygon(corner, polygon); })) return true;
  // Needed when neither shape has a corner inside the other, as when a long thin bar crosses the
  // rectangle.
  for (size_t i = 0; i < polygon.size(); ++i)
    for (size_t k = 0; k < std::size(corners); ++k)
      if (LineSegmentsIntersect(Before(polygon, i), polygon[i], Before(corners, k), corners[k])) return true;
  return false;
}

float DistancePointToLineSegment(Vec2 point, Vec2 a, Vec2 b) {
  const float square = LengthSquared(b - a);
  return Distance(point, square == 0 ? a : Lerp(a, b, Dot(point - a, b - a) / square));
}

float DistanceToPolygon(Vec2 point, Outline polygon) {
  float least = std::numeric_limits<float>::max();
  for (size_t i = 0; i < polygon.size(); ++i)
    least = std::min(least, DistancePointToLineSegment(point, Before(polygon, i), polygon[i]));
  return least;
}
}  // namespace PolygonGeometry
