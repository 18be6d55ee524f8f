// Lines, segments and rectangles in the plane, and quadratic equations.
#pragma once
#include <array>
#include <optional>

#include "engine/core/decimal.hpp"
#include "engine/math/bounds.hpp"

namespace MathUtils {
struct QuadraticEquation {  // a·x² + b·x + c
  float A = 0, B = 0, C = 0;
  float Solve(float x) const { return (A * x + B) * x + C; }
};
float Descriminant(const QuadraticEquation& equation);
std::optional<Vec2> SolveQuadraticEquation(const QuadraticEquation& equation);  // a single solution is returned twice

struct LineEquation {  // y = k·x + b; a vertical line has no k, and b is its x
  float K = 0, B = 0;
  bool IsVertical() const { return std::isnan(K); }
  LineEquation GetPerpendicular(Vec2 linePoint) const;
};
LineEquation GetLineEquation(Vec2 linePoint1, Vec2 linePoint2);
Vec2 GetLinesCrossPoint(LineEquation line1, LineEquation line2);  // not finite for parallel lines
Vec2 GetLinesCrossPoint(Vec2 line1Start, Vec2 line1End, Vec2 line2Start, Vec2 line2End);
Vec2 GetClosestPoint(LineEquation line, Vec2 toPoint);
bool PointUnderOrLeftLine(Vec2 point, LineEquation line, bool trueResultIfLineIncludesPoint);
bool IsSegmentIntersectsPoint(Vec2 segmentStart, Vec2 segmentEnd, Vec2 point, float radius);

bool PointInsideRect(Vec2 firstCorner, Vec2 secondCorner, Vec2 point);  // the upper and right edges are outside
std::optional<Rect> TryGetIntersection(const Rect& first, const Rect& second, bool includeZeroSize);
bool IsInside(const Rect& outer, const Rect& inner);

// Segments of a number line: X and Y are the two ends, in any order.
Vec2 Sort1D(Vec2 segment);
bool IsIntersects1D(Vec2 first, Vec2 second);  // true even if they only touch
float GetIntersectsWidth1D(Vec2 first, Vec2 second);

Vec2 GetBezierPointQuadratic(Vec2 start, Vec2 middle, Vec2 end, float t);
Vec2 GetBezierPointCubic(Vec2 a, Vec2 b, Vec2 c, Vec2 d, float t);

struct SphereCrossings {
  int Count = 0;
  std::array<Vec3, 2> Points{};  // in order from linePoint0 to linePoint1
};
SphereCrossings FindLineSphereIntersections(Vec3 linePoint0, Vec3 linePoint1, Vec3 center, float radius);

float Remap(float inMin, float inMax, float outMin, float outMax, float value);  // clamped to the output range
int RandomSign();
Vec3 RandomInside(const Bounds& box);
inline Decimal Lerp(Decimal a, Decimal b, Decimal t) { return a + (b - a) * t; }
}  // namespace MathUtils
