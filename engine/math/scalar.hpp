// Numbers: clamping, blending, rounding that never runs into undefined behaviour.
#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <limits>
#include <numbers>

inline constexpr float Pi = std::numbers::pi_v<float>;
inline constexpr float Infinity = std::numeric_limits<float>::infinity();
constexpr float ToRadians(float degrees) { return degrees * (Pi / 180); }
constexpr float ToDegrees(float radians) { return radians * (180 / Pi); }

constexpr float Clamp01(float value) { return value < 0 ? 0 : value > 1 ? 1 : value; }
constexpr float LerpUnclamped(float a, float b, float t) { return a + (b - a) * t; }
constexpr float Lerp(float a, float b, float t) { return LerpUnclamped(a, b, Clamp01(t)); }
// Where `value` lies between a and b, as 0 to 1; 0 if these are equal.
constexpr float InverseLerp(float a, float b, float value) { return a == b ? 0 : Clamp01((value - a) / (b - a)); }
constexpr float MoveTowards(float from, float to, float step) {
  float way = to - from;
  return way > step ? from + step : way < -step ? from - step : to;
}
constexpr float Sign(float value) { return value < 0 ? -1.f : 1.f; }

// `value` wrapped into [0, length); rounding may make it `length` itself.
inline float Repeat(float value, float length) {
  return std::clamp(value - std::floor(value / length) * length, 0.f, length);
}
// The shortest turn from one angle to another, in (-180, 180].
inline float DeltaAngle(float from, float to) {
  float delta = Repeat(to - from, 360);
  return delta > 180 ? delta - 360 : delta;
}

// Conversions to whole numbers saturate; NaN gives 0. ToWhole truncates. RoundToInt rounds halves to the even
// neighbour.
template <class T = int> T ToWhole(double value) {
  if (std::isnan(value)) return 0;
  if (value >= double(std::numeric_limits<T>::max())) return std::numeric_limits<T>::max();
  if (value <= double(std::numeric_limits<T>::min())) return std::numeric_limits<T>::min();
  return T(value);
}
inline int RoundToInt(double value) { return ToWhole(std::nearbyint(value)); }
inline int CeilToInt(double value) { return ToWhole(std::ceil(value)); }
inline int FloorToInt(double value) { return ToWhole(std::floor(value)); }
