#include "game/core/math_utils.hpp"

#include "engine/core/random.hpp"

namespace MathUtils {
namespace {
constexpr float NoNumber = std::numeric_limits<float>::quiet_NaN();
}

float Descriminant(const QuadraticEquation& equation) { return equation.B * equation.B - 4 * equation.A * equation.C; }

std::optional<Vec2> SolveQuadraticEquation(const QuadraticEquation& equation) {
  const auto [a, b, c] = equation;
  if (a == 0) return b == 0 ? std::nullopt : std::optional(Vec2{-c / b, -c / b});
  const float discriminant = Descriminant(equation);
  if (discriminant < 0) return std::nullopt;
  const float root = std::sqrt(discriminant);
  return Vec2{(-b - root) / (2 * a), (root - b) / (2 * a)};
}

LineEquation GetLineEquation(Vec2 linePoint1, Vec2 linePoint2) {
  if (linePoint1.X == linePoint2.X) return {NoNumber, linePoint1.X};
  const float slope = (linePoint2.Y - linePoint1.Y) / (linePoint2.X - linePoint1.X);
  return {slope, linePoint1.Y - slope * linePoint1.X};
}

LineEquation LineEquation::GetPerpendicular(Vec2 linePoint) const {
  if (IsVertical()) return {0, linePoint.Y};
  if (K == 0) return {NoNumber, linePoint.X};
  return {-1 / K, linePoint.Y + linePoint.X / K};
}

Vec2 GetLinesCrossPoint(LineEquation line1, LineEquation line2) {
  if (line1.IsVertical() && line2.IsVertical()) return {NoNumber, NoNumber};
  if (line1.IsVertical()) std::swap(line1, line2);
  const float x = line2.IsVertical() ? line2.B : (line2.B - line1.B) / (line1.K - line2.K);
  return {x, line1.B + line1.K * x};
}

Vec2 GetLinesCrossPoint(Vec2 line1Start, Vec2 line1End, Vec2 line2Start, Vec2 line2End) {
  return GetLinesCrossPoint(GetLineEquation(line1Start, line1End), GetLineEquation(line2Start, line2End));
}

Vec2 GetClosestPoint(LineEquation line, Vec2 toPoint) {
  return GetLinesCrossPoint(line, line.GetPerpendicular(toPoint));
}

bool PointUnderOrLeftLine(Vec2 point, LineEquation line, bool trueResultIfLineIncludesPoint) {
  const float own = line.IsVertical() ? point.X : point.Y;
  const float limit = line.IsVertical() ? line.B : line.B + line.K * point.X;
  return own < limit || (trueResultIfLineIncludesPoint && own == limit);
}

bool IsSegmentIntersectsPoint(Vec2 segmentStart, Vec2 segmentEnd, Vec2 point, float radius) {
  const Vec2 closest = GetClosestPoint(GetLineEquation(segmentStart, segmentEnd), point);
  if (closest == point) return true;
  return PointInsideRect(segmentStart, segmentEnd, point) && LengthSquared(point - closest) <= radius * radius;
}

bool PointInsideRect(Vec2 firstCorner, Vec2 secondCorner, Vec2 point) {
  const Vec2 across = Sort1D({firstCorner.X, secondCorner.X}), up = Sort1D({firstCorner.Y, secondCorner.Y});
  return Rect{{across.X, up.X}, {across.Y, up.Y}}.Contains(point);
}

std::optional<Rect> TryGetIntersection(const Rect& first, const Rect& second, bool includeZeroSize) {
  const Rect common{{std::max(first.Min.X, second.Min.X), std::max(first.Min.Y, second.Min.Y)},
                    {std::min(first.Max.X, second.Max.X), std::min(first.Max.Y, second.Max.Y)}};
  const float narrowest = std::min(common.Width(), common.Height());
  return narrowest > 0 || (includeZeroSize && narrowest == 0) ? std::optional(common) : std::nullopt;
}

bool IsInside(const Rect& outer, const Rect& inner) { return TryGetIntersection(outer, inner, false) == inner; }

Vec2 Sort1D(Vec2 segment) { return {std::min(segment.X, segment.Y), std::max(segment.X, segment.Y)}; }

static float Overlap(Vec2 first, Vec2 second) {  // negative for a gap
  first = Sort1D(first);
  second = Sort1D(second);
  return std::min(first.Y, second.Y) - std::max(first.X, second.X);
}
bool IsIntersects1D(Vec2 first, Vec2 second) { return Overlap(first, second) >= 0; }
float GetIntersectsWidth1D(Vec2 first, Vec2 second) { return std::max(Overlap(first, second), 0.f); }

Vec2 GetBezierPointQuadratic(Vec2 start, Vec2 middle, Vec2 end, float t) {
  return ::Lerp(::Lerp(start, middle, t), ::Lerp(middle, end, t), t);
}

Vec2 GetBezierPointCubic(Vec2 a, Vec2 b, Vec2 c, Vec2 d, float t) {
  return ::Lerp(GetBezierPointQuadratic(a, b, c, t), GetBezierPointQuadratic(b, c, d, t), t);
}

SphereCrossings FindLineSphereIntersections(Vec3 linePoint0, Vec3 linePoint1, Vec3 center, float radius) {
  const Vec3 way = linePoint1 - linePoint0, offset = linePoint0 - center;
  SphereCrossings crossings;
  const auto roots =
      SolveQuadraticEquation({Dot(way, way), 2 * Dot(offset, way), Dot(offset, offset) - radius * radius});
  if (!roots) return crossings;
  auto add = [&](float t) {
    if (t >= 0 && t <= 1) crossings.Points[size_t(crossings.Count++)] = linePoint0 + way * t;
  };
  add(roots->X);
  if (roots->Y != roots->X) add(roots->Y);
  return crossings;
}

float Remap(float inMin, float inMax, float outMin, float outMax, float value) {
  return ::Lerp(outMin, outMax, InverseLerp(inMin, inMax, value));
}

int RandomSign() { return 2 * Random::Int(1, 3) - 3; }

Vec3 RandomInside(const Bounds& box) {
  return {Random::Float(box.Min.X, box.Max.X), Random::Float(box.Min.Y, box.Max.Y),
          Random::Float(box.Min.Z, box.Max.Z)};
}
}  // namespace MathUtils
