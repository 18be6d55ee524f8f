/*
 * Builds rotations from angles and directions, turns them back into angles, and measures and
 * blends them. Since q and -q are the same rotation, Angle and LerpUnclamped allow for the sign
 * and take the shorter way. Inputs without a usable direction mostly end in Identity instead of
 * NaN.
 */
#include "engine/math/quaternion.hpp"

Quat Normalized(Quat q) {
  float length = std::sqrt(Dot(q, q));
  return length > 1e-5f ? Quat{q.X / length, q.Y / length, q.Z / length, q.W / length} : Quat::Identity;
}

Quat Quat::AngleAxis(float degrees, Vec3 axis) {
  float half = ToRadians(degrees) / 2;
  Vec3 v = Normalized(axis) * std::sin(half);
  return v == Vec3::Zero ? Identity : Quat{v.X, v.Y, v.Z, std::cos(half)};
}

Quat Quat::Euler(Vec3 degrees) {
  auto about = [](float angle, Vec3 axis) {
    float half = ToRadians(angle) / 2, s = std::sin(half);
    return Quat{axis.X * s, axis.Y * s, axis.Z * s, std::cos(half)};
  };
  // Applied from right to left: about z, then x, then y. ToEuler relies on this order.
  return about(degrees.Y, Vec3::Up) * about(degrees.X, Vec3::Right) * about(degrees.Z, Vec3::Forward);
}

Vec3 Quat::ToEuler() const {
  float sinX = 2 * (W * X - Y * Z);
  // Brings negative angles into the range up to 360: -90 becomes 270.
  auto positive = [](float radians) {
    float degrees = ToDegrees(radians);
    return degrees < 0 ? Repeat(degrees, 360) : degrees;
  };
  if (std::abs(sinX) > 0.999999f)  // looking straight up or down: all that is left is a turn about y
    return {positive(std::copysign(Pi / 2, sinX)), positive(2 * std::atan2(Y, W)), 0};
  return {positive(std::asin(sinX)), positive(std::atan2(2 * (W * Y + X * Z), 1 - 2 * (X * X + Y * Y))),
          positive(std::atan2(2 * (W * Z + X * Y), 1 - 2 * (X * X + Z * Z)))};
}

Quat Quat::FromTo(Vec3 from, Vec3 to) {
  Vec3 a = Normalized(from), b = Normalized(to);
  float dot = Dot(a, b);
  if (a == Vec3::Zero || b == Vec3::Zero || dot > 0.999999f) return Identity;
  // Opposite directions have no cross product to turn about, so a perpendicular axis is made from
  // Right, or from Up if a lies too close to Right.
  if (dot < -0.999999f) return AngleAxis(180, Cross(std::abs(a.X) < 0.9f ? Vec3::Right : Vec3::Up, a));
  Vec3 axis = Cross(a, b);
  // Normalising halves the angle. For a right angle, the axis has length 1 and W is 1; both become
  // 0.707, the sine and cosine of 45 degrees.
  return ::Normalized(Quat{axis.X, axis.Y, axis.Z, 1 + dot});
}

Quat Quat::Look(Vec3 forward, Vec3 up) {
  Vec3 z = Normalized(forward), x = Normalized(Cross(up, z));
  if (z == Vec3::Zero) return Identity;
  // Forward and up are parallel, so up can't settle the roll; the shortest turn does.
  if (x == Vec3::Zero) return FromTo(Vec3::Forward, z);
  Vec3 y = Cross(z, x);
  float trace = x.X + y.Y + z.Z;  // converts the matrix with the columns x, y, z
  // The four cases divide by the largest component of the result, or one large enough, so that s
  // doesn't come close to 0.
  if (trace > 0) {
    float s = std::sqrt(trace + 1) * 2;
    return {(y.Z - z.Y) / s, (z.X - x.Z) / s, (x.Y - y.X) / s, s / 4};
  }
  if (x.X > y.Y && x.X > z.Z) {
    float s = std::sqrt(1 + x.X - y.Y - z.Z) * 2;
    return {s / 4, (y.X + x.Y) / s, (z.X + x.Z) / s, (y.Z - z.Y) / s};
  }
  if (y.Y > z.Z) {
    float s = std::sqrt(1 + y.Y - x.X - z.Z) * 2;
    return {(y.X + x.Y) / s, s / 4, (z.Y + y.Z) / s, (z.X - x.Z) / s};
  }
  float s = std::sqrt(1 + z.Z - x.X - y.Y) * 2;
  return {(z.X + x.Z) / s, (z.Y + y.Z) / s, s / 4, (x.Y - y.X) / s};
}

float Angle(Quat a, Quat b) {
  // Rounding can push the product above 1, where acos gives NaN.
  float dot = std::min(std::abs(Dot(a, b)), 1.f);
  // Angles below about 0.16 degrees count as 0, so RotateTowards then returns its goal exactly.
  return dot > 0.999999f ? 0 : ToDegrees(2 * std::acos(dot));
}

Quat LerpUnclamped(Quat a, Quat b, float t) {
  float dot = Dot(a, b), sign = dot < 0 ? -1.f : 1.f;
  dot *= sign;
  float wa = 1 - t, wb = t;
  // For closer rotations the sine nears 0, so the plain weights stay, and normalising corrects the
  // length.
  if (dot < 0.9995f) {
    float angle = std::acos(dot), s = std::sin(angle);
    wa = std::sin(wa * angle) / s;
    wb = std::sin(wb * angle) / s;
  }
  wb *= sign;
  return Normalized(Quat{a.X * wa + b.X * wb, a.Y * wa + b.Y * wb, a.Z * wa + b.Z * wb, a.W * wa + b.W * wb});
}

Quat RotateTowards(Quat from, Quat to, float degrees) {
  float angle = Angle(from, to);
  // The share of the way: 10 of 40 degrees gives 0.25.
  return angle == 0 ? to : Slerp(from, to, degrees / angle);
}
