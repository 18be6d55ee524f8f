// Geometry of simple polygons in a plane. Their corners may be given clockwise or counter-clockwise.
#pragma once
#include <span>

#include "engine/math/bounds.hpp"

namespace PolygonGeometry {
using Outline = std::span<const Vec2>;

float Area(Outline points);                           // positive if the points run counter-clockwise
bool InsideTriangle(Vec2 a, Vec2 b, Vec2 c, Vec2 p);  // a, b, c must run counter-clockwise; the edges count as inside
bool IsPointInsidePolygon(Vec2 point, Outline polygon);
bool LineSegmentsIntersect(Vec2 a, Vec2 b, Vec2 c, Vec2 d);  // end points count; parallel segments never intersect
bool IsRectIntersectingPolygon(const Rect& rect, Outline polygon, const Rect& bounds);  // false outside the bounds
float DistancePointToLineSegment(Vec2 point, Vec2 a, Vec2 b);
float DistanceToPolygon(Vec2 point, Outline polygon);  // the distance to the outline
}  // namespace PolygonGeometry
