// Where the blocks of a slipway go, and where a stone goes that was in their way. Metres.
#pragma once
#include <array>
#include <span>

#include "engine/math/vector.hpp"

namespace EchoesSlipwayRules {
inline constexpr float ShoveMargin = 0.3f;  // between a shoved stone and the blocks that slide past it

// Returns the point at a share of the path's length, from 0 to 1. The path leads straight from point to point.
inline Vec3 Along(std::span<const Vec3> points, float share) {
  float length = 0;
  for (size_t i = 1; i < points.size(); ++i) length += Distance(points[i - 1], points[i]);
  float left = length * share;
  for (size_t i = 1; i < points.size(); ++i) {
    const float leg = Distance(points[i - 1], points[i]);
    if (left < leg) return Lerp(points[i - 1], points[i], left / leg);
    left -= leg;
  }
  return points.back();
}

struct Leg {
  Vec3 Start, Direction{0, 0, 1};  // the direction is horizontal
};
inline Leg NearestLeg(std::span<const Vec3> path, Vec3 point) {
  constexpr float MinSqrLength = 0.01f;
  Leg nearest{.Start = path.front()};
  float least = Infinity;
  for (size_t i = 1; i < path.size(); ++i) {
    const Vec3 from = path[i - 1], way = path[i] - from;
    if (LengthSquared(Flat(way)) < MinSqrLength) continue;
    const float share = Clamp01(Dot(point - from, way) / LengthSquared(way));
    const float distance = LengthSquared(point - from - way * share);
    if (distance >= least) continue;
    least = distance;
    nearest = {from, Normalized(Flat(way))};
  }
  return nearest;
}

// Returns the two moves that bring a stone beside the path, the one to the nearer side first. `room` is the distance
// that it needs from the middle of the path.
inline std::array<Vec3, 2> WaysAside(std::span<const Vec3> path, Vec3 stone, float room) {
  const Leg leg = NearestLeg(path, stone);
  const Vec3 side = Cross(Vec3::Up, leg.Direction);
  const float offset = Dot(stone - leg.Start, side), sign = offset >= 0 ? 1.f : -1.f;
  return {side * (room * sign - offset), side * (-room * sign - offset)};
}
}  // namespace EchoesSlipwayRules
