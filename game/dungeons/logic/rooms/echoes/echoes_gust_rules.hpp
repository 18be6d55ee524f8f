// When the wind blows along a ledge of the quarry, and whom it reaches. Seconds and metres. Points are relative to the
// start of the lane: x leads to its edge, and z across.
#pragma once
#include <algorithm>
#include <ranges>

#include "engine/math/bounds.hpp"
#include "engine/math/scalar.hpp"
#include "engine/math/vector.hpp"

enum class GustPhase { Calm, Warning, Blowing };

namespace EchoesGustRules {
inline constexpr float Warning = 1, PushSeconds = 1;
inline constexpr float PushDistance = 2.5f;  // in one blow
inline constexpr float LaneHeight = 3, LaneBelow = 1;
inline constexpr float PastTheEdge = 1.5f;
inline constexpr float ReviveMargin = 0.5f;

constexpr float Period(int floor) { return floor <= 3 ? 6 : floor <= 6 ? 5 : 4.5f; }
constexpr float Offset(int lane, int floor) { return lane % 2 == 1 ? Period(floor) / 2 : 0; }  // neighbours take turns

// Returns the seconds since the current period began. Each period ends with a warning and a blow.
inline float InPeriod(double time, float period, float offset) {
  const double since = time - offset;
  return std::clamp(float(since - std::floor(since / period) * period), 0.f, period);
}
inline GustPhase PhaseAt(double time, float period, float offset) {
  const float now = InPeriod(time, period, offset);
  if (now >= period - PushSeconds) return GustPhase::Blowing;
  return now >= period - PushSeconds - Warning ? GustPhase::Warning : GustPhase::Calm;
}
inline float SecondsToWarning(double time, float period, float offset) {
  const float left = period - PushSeconds - Warning - InPeriod(time, period, offset);
  return left >= 0 ? left : left + period;
}

inline float PushStep(float seconds, bool braced) {
  return braced ? 0 : std::max(seconds, 0.f) * PushDistance / PushSeconds;
}
constexpr bool GoesOver(float toEdge) { return toEdge < PushDistance; }

// `calm` has the rectangles in x and z where the wind reaches nobody.
template <std::ranges::range Areas> bool InLane(Vec3 point, float length, float width, const Areas& calm) {
  if (point.X < 0 || point.X > length || std::abs(point.Z) > width / 2) return false;
  if (point.Y < -LaneBelow || point.Y > LaneHeight) return false;
  return std::ranges::none_of(calm, [&](const Rect& sheltered) { return sheltered.Contains({point.X, point.Z}); });
}
inline bool InReviveExclusion(Vec3 point, float length, float width) {
  return point.X >= -ReviveMargin && point.X <= length + PastTheEdge && point.Y >= -LaneBelow &&
         point.Y <= LaneHeight && std::abs(point.Z) <= width / 2 + ReviveMargin;
}
}  // namespace EchoesGustRules
