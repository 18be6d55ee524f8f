// Rotations. Products read "parent * local".
#pragma once
#include "engine/math/vector.hpp"

struct Quat {
  float X = 0, Y = 0, Z = 0, W = 1;
  static const Quat Identity;

  static Quat Euler(Vec3 degrees);  // turns about z, then x, then y
  static Quat Euler(float x, float y, float z) { return Euler({x, y, z}); }
  static Quat AngleAxis(float degrees, Vec3 axis);
  static Quat FromTo(Vec3 from, Vec3 to);               // the shortest turn
  static Quat Look(Vec3 forward, Vec3 up = {0, 1, 0});  // turns +z to `forward`; identity if that is zero
  Vec3 ToEuler() const;                                 // each from 0 to 360

  friend constexpr bool operator==(Quat, Quat) = default;
};
inline constexpr Quat Quat::Identity{0, 0, 0, 1};

constexpr Quat operator*(Quat a, Quat b) {
  return {a.W * b.X + a.X * b.W + a.Y * b.Z - a.Z * b.Y, a.W * b.Y + a.Y * b.W + a.Z * b.X - a.X * b.Z,
          a.W * b.Z + a.Z * b.W + a.X * b.Y - a.Y * b.X, a.W * b.W - a.X * b.X - a.Y * b.Y - a.Z * b.Z};
}
constexpr Vec3 operator*(Quat q, Vec3 v) {
  Vec3 axis{q.X, q.Y, q.Z}, t = Cross(axis, v) * 2;
  return v + t * q.W + Cross(axis, t);
}
constexpr float Dot(Quat a, Quat b) { return a.X * b.X + a.Y * b.Y + a.Z * b.Z + a.W * b.W; }
constexpr Quat Inverse(Quat q) { return {-q.X, -q.Y, -q.Z, q.W}; }  // for unit quaternions only
Quat Normalized(Quat q);                                            // identity if it is too short
float Angle(Quat a, Quat b);                                        // in degrees, 0 to 180
Quat LerpUnclamped(Quat a, Quat b, float t);                        // the shorter way, at constant speed
inline Quat Slerp(Quat a, Quat b, float t) { return LerpUnclamped(a, b, Clamp01(t)); }
Quat RotateTowards(Quat from, Quat to, float degrees);
