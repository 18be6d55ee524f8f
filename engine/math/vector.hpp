// Vectors. Metres; x right, y up, z forward.
#pragma once
#include <cmath>

#include "engine/math/scalar.hpp"

struct Vec2 {
  float X = 0, Y = 0;
  friend constexpr bool operator==(Vec2, Vec2) = default;
};
struct Vec2Int {
  int X = 0, Y = 0;
  friend constexpr bool operator==(Vec2Int, Vec2Int) = default;
};
struct Vec3 {
  // Detour calls take &v.X as an array of three floats, so X, Y and Z must stay adjacent and in
  // this order.
  float X = 0, Y = 0, Z = 0;
  // Only declared here, as Vec3 is still incomplete inside its own braces; the values follow below
  // the types.
  static const Vec3 Zero, One, Right, Up, Forward;
  friend constexpr bool operator==(Vec3, Vec3) = default;
};
struct Vec4 {
  float X = 0, Y = 0, Z = 0, W = 0;
  friend constexpr bool operator==(Vec4, Vec4) = default;
};
inline constexpr Vec3 Vec3::Zero{0, 0, 0}, Vec3::One{1, 1, 1}, Vec3::Right{1, 0, 0}, Vec3::Up{0, 1, 0},
    Vec3::Forward{0, 0, 1};

constexpr Vec2 operator+(Vec2 a, Vec2 b) { return {a.X + b.X, a.Y + b.Y}; }
constexpr Vec2 operator-(Vec2 a, Vec2 b) { return {a.X - b.X, a.Y - b.Y}; }
constexpr Vec2 operator*(Vec2 a, Vec2 b) { return {a.X * b.X, a.Y * b.Y}; }
constexpr Vec2 operator/(Vec2 a, Vec2 b) { return {a.X / b.X, a.Y / b.Y}; }
constexpr Vec2 operator*(Vec2 a, float k) { return {a.X * k, a.Y * k}; }
constexpr float Dot(Vec2 a, Vec2 b) { return a.X * b.X + a.Y * b.Y; }

constexpr Vec3 operator+(Vec3 a, Vec3 b) { return {a.X + b.X, a.Y + b.Y, a.Z + b.Z}; }
constexpr Vec3 operator-(Vec3 a, Vec3 b) { return {a.X - b.X, a.Y - b.Y, a.Z - b.Z}; }
constexpr Vec3 operator*(Vec3 a, Vec3 b) { return {a.X * b.X, a.Y * b.Y, a.Z * b.Z}; }
constexpr Vec3 operator/(Vec3 a, Vec3 b) { return {a.X / b.X, a.Y / b.Y, a.Z / b.Z}; }
constexpr Vec3 operator*(Vec3 a, float k) { return {a.X * k, a.Y * k, a.Z * k}; }
constexpr float Dot(Vec3 a, Vec3 b) { return a.X * b.X + a.Y * b.Y + a.Z * b.Z; }
// The order of the arguments sets the sign: Cross(Right, Up) is Forward and Cross(Forward, Right)
// is Up. SignedAngle and the slope tests on triangle normals depend on this.
constexpr Vec3 Cross(Vec3 a, Vec3 b) { return {a.Y * b.Z - a.Z * b.Y, a.Z * b.X - a.X * b.Z, a.X * b.Y - a.Y * b.X}; }

constexpr Vec4 operator+(Vec4 a, Vec4 b) { return {a.X + b.X, a.Y + b.Y, a.Z + b.Z, a.W + b.W}; }
constexpr Vec4 operator-(Vec4 a, Vec4 b) { return {a.X - b.X, a.Y - b.Y, a.Z - b.Z, a.W - b.W}; }
constexpr Vec4 operator*(Vec4 a, float k) { return {a.X * k, a.Y * k, a.Z * k, a.W * k}; }
constexpr float Dot(Vec4 a, Vec4 b) { return a.X * b.X + a.Y * b.Y + a.Z * b.Z + a.W * b.W; }

// Vec2, Vec3 and Vec4 meet this through their Dot; Vec2Int has none and stays out. A new vector
// type gets the templates below by defining Dot, +, - and * with a float.
template <class V>
concept AVector = requires(V a) { Dot(a, a); };
template <AVector V> constexpr V operator-(V a) { return a * -1.f; }
constexpr Vec2 operator*(float k, Vec2 a) { return a * k; }
constexpr Vec3 operator*(float k, Vec3 a) { return a * k; }
constexpr Vec4 operator*(float k, Vec4 a) { return a * k; }
// These need enable_if: with a concept, expressions like `62 / enumerator` don't compile.
template <class V, class = std::enable_if_t<AVector<V>>> constexpr V operator/(V a, float k) { return a * (1 / k); }
template <class V, class = std::enable_if_t<AVector<V>>> constexpr V& operator*=(V& a, float k) { return a = a * k; }
template <AVector V> constexpr V& operator+=(V& a, V b) { return a = a + b; }
template <AVector V> constexpr V& operator-=(V& a, V b) { return a = a - b; }
template <class V, class = std::enable_if_t<AVector<V>>> constexpr V& operator/=(V& a, float k) { return a = a / k; }

template <AVector V> constexpr float LengthSquared(V a) { return Dot(a, a); }
template <AVector V> float Length(V a) { return std::sqrt(Dot(a, a)); }
template <AVector V> float Distance(V a, V b) { return Length(b - a); }
template <AVector V> V Normalized(V a) {  // zero if it is too short to have a direction
  float length = Length(a);
  // The comparison is false for NaN too, so a vector with NaN in it gives zero.
  return length > 1e-5f ? a / length : V{};
}
// Compares squares, so a vector that is short enough needs no root and comes back unchanged. (3,
// 4) with `most` 2 has 25 > 4 and becomes (1.2, 1.6). `most` must not be negative, since squaring
// hides its sign.
template <AVector V> V ClampLength(V a, float most) {
  return LengthSquared(a) > most * most ? Normalized(a) * most : a;
}
template <AVector V> constexpr V LerpUnclamped(V a, V b, float t) { return a + (b - a) * t; }
template <AVector V> constexpr V Lerp(V a, V b, float t) { return LerpUnclamped(a, b, Clamp01(t)); }
// Arrival returns `to` itself, not a sum close to it, so callers may test for it with ==, as
// NavAgent::Step does. The test for 0 prevents a division by zero if the step is negative.
template <AVector V> V MoveTowards(V from, V to, float step) {
  float way = Distance(from, to);
  return way <= step || way == 0 ? to : from + (to - from) * (step / way);
}
template <AVector V> float Angle(V a, V b) {  // in degrees, 0 to 180
  // One root of the product replaces two roots. Rounding can push the quotient of parallel vectors
  // just past 1, where acos would give NaN, hence the clamp.
  float lengths = std::sqrt(LengthSquared(a) * LengthSquared(b));
  return lengths < 1e-15f ? 0 : ToDegrees(std::acos(std::clamp(Dot(a, b) / lengths, -1.f, 1.f)));
}
// The whole angle between a and b in degrees, -180 to 180, with the sign of the turn about the axis. About the y axis,
// turns from z to x are positive.
inline float SignedAngle(Vec3 a, Vec3 b, Vec3 axis) { return Angle(a, b) * Sign(Dot(axis, Cross(a, b))); }
constexpr Vec3 Flat(Vec3 a) { return {a.X, 0, a.Z}; }  // without its height
// Dividing by the squared length lets `axis` have any length: (3, 4, 0) on (0, 2, 0) gives 8 / 4 =
// 2 times the axis, (0, 4, 0).
inline Vec3 ProjectOn(Vec3 a, Vec3 axis) {
  float square = LengthSquared(axis);
  return square < 1e-15f ? Vec3::Zero : axis * (Dot(a, axis) / square);
}
// With a zero normal nothing is taken away and `a` comes back unchanged.
inline Vec3 ProjectOnPlane(Vec3 a, Vec3 normal) { return a - ProjectOn(a, normal); }
constexpr Vec3 Min(Vec3 a, Vec3 b) { return {std::min(a.X, b.X), std::min(a.Y, b.Y), std::min(a.Z, b.Z)}; }
constexpr Vec3 Max(Vec3 a, Vec3 b) { return {std::max(a.X, b.X), std::max(a.Y, b.Y), std::max(a.Z, b.Z)}; }
inline bool IsFinite(Vec3 a) { return std::isfinite(a.X) && std::isfinite(a.Y) && std::isfinite(a.Z); }
