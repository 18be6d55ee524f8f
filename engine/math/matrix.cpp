/*
 * Builds matrices from a placement, applies them to points and directions, and inverts them. The
 * fourth coordinate decides whether the movement in the last column counts: it is 1 for points and
 * 0 for directions.
 */
#include "engine/math/matrix.hpp"

// The first three columns are the scaled, then turned axes, so scaling comes first and moving
// last: with scale 2, no turn and position x = 5, a point at x = 1 lands at 7.
Mat4 Mat4::Placed(Vec3 position, Quat rotation, Vec3 scale) {
  Vec3 x = rotation * Vec3{scale.X, 0, 0}, y = rotation * Vec3{0, scale.Y, 0}, z = rotation * Vec3{0, 0, scale.Z};
  return {{{x.X, x.Y, x.Z, 0}, {y.X, y.Y, y.Z, 0}, {z.X, z.Y, z.Z, 0}, {position.X, position.Y, position.Z, 1}}};
}

Vec3 Mat4::Point(Vec3 p) const {
  // The resulting W is dropped without dividing by it, so this doesn't suit perspective matrices.
  Vec4 v = *this * Vec4{p.X, p.Y, p.Z, 1};
  return {v.X, v.Y, v.Z};
}
Vec3 Mat4::Direction(Vec3 d) const {
  Vec4 v = *this * Vec4{d.X, d.Y, d.Z, 0};
  return {v.X, v.Y, v.Z};
}

Mat4 Inverse(const Mat4& m) {  // by the 2 by 2 minors of the left and the right half
  const auto& [a, b, c, d] = m.Columns;
  // The minors go through the pairs of rows xy, xz, xw, yz, yw, zw; s is for columns a and b, c
  // for c and d.
  float s0 = a.X * b.Y - b.X * a.Y, s1 = a.X * b.Z - b.X * a.Z, s2 = a.X * b.W - b.X * a.W;
  float s3 = a.Y * b.Z - b.Y * a.Z, s4 = a.Y * b.W - b.Y * a.W, s5 = a.Z * b.W - b.Z * a.W;
  float c0 = c.X * d.Y - d.X * c.Y, c1 = c.X * d.Z - d.X * c.Z, c2 = c.X * d.W - d.X * c.W;
  float c3 = c.Y * d.Z - d.Y * c.Z, c4 = c.Y * d.W - d.Y * c.W, c5 = c.Z * d.W - d.Z * c.W;
  // Pairs each minor with the one of the other two rows, such as xy with zw.
  float det = s0 * c5 - s1 * c4 + s2 * c3 + s3 * c2 - s4 * c1 + s5 * c0;
  // A scale of 0 leads here, for example; dividing would give infinities or NaN.
  if (det == 0) return {{{}, {}, {}, {}}};
  float k = 1 / det;
  return {{{(b.Y * c5 - b.Z * c4 + b.W * c3) * k, (-a.Y * c5 + a.Z * c4 - a.W * c3) * k,
            (d.Y * s5 - d.Z * s4 + d.W * s3) * k, (-c.Y * s5 + c.Z * s4 - c.W * s3) * k},
           {(-b.X * c5 + b.Z * c2 - b.W * c1) * k, (a.X * c5 - a.Z * c2 + a.W * c1) * k,
            (-d.X * s5 + d.Z * s2 - d.W * s1) * k, (c.X * s5 - c.Z * s2 + c.W * s1) * k},
           {(b.X * c4 - b.Y * c2 + b.W * c0) * k, (-a.X * c4 + a.Y * c2 - a.W * c0) * k,
            (d.X * s4 - d.Y * s2 + d.W * s0) * k, (-c.X * s4 + c.Y * s2 - c.W * s0) * k},
           {(-b.X * c3 + b.Y * c1 - b.Z * c0) * k, (a.X * c3 - a.Y * c1 + a.Z * c0) * k,
            (-d.X * s3 + d.Y * s1 - d.Z * s0) * k, (c.X * s3 - c.Y * s1 + c.Z * s0) * k}}};
}
