// Questions about simple polygons in a plane, given by their corners in either direction.
#pragma once
#include <span>

#include "engine/math/bounds.hpp"

namespace PolygonGeometry {
using Outline = std::span<const Vec2>;

float Area(Outline points);                           // above 0 if they run counter-clockwise
bool InsideTriangle(Vec2 a, Vec2 b, Vec2 c, Vec2 p);  // of one that runs counter-clockwise; its edges count
bool IsPointInsidePolygon(Vec2 point, Outline polygon);
bool LineSegmentsIntersect(Vec2 a, Vec2 b, Vec2 c, Vec2 d);  // ends count; parallel ones never do
bool IsRectIntersectingPolygon(const Rect& rect, Outline polygon, const Rect& bounds);  // never outside the bounds
float DistancePointToLineSegment(Vec2 point, Vec2 a, Vec2 b);
float DistanceToPolygon(Vec2 point, Outline polygon);  // to its outline
}  // namespace PolygonGeometry
