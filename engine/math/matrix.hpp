// 4 by 4 matrices, stored column by column, for column vectors: M * v.
#pragma once
#include "engine/math/quaternion.hpp"

struct Mat4 {
  Vec4 Columns[4]{{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}};

  static Mat4 Placed(Vec3 position, Quat rotation, Vec3 scale = Vec3::One);
  Vec3 Point(Vec3 p) const;      // moved, turned and scaled
  Vec3 Direction(Vec3 d) const;  // turned and scaled
  friend constexpr bool operator==(const Mat4&, const Mat4&) = default;
};

constexpr Vec4 operator*(const Mat4& m, Vec4 v) {
  return m.Columns[0] * v.X + m.Columns[1] * v.Y + m.Columns[2] * v.Z + m.Columns[3] * v.W;
}
constexpr Mat4 operator*(const Mat4& a, const Mat4& b) {
  return {{a * b.Columns[0], a * b.Columns[1], a * b.Columns[2], a * b.Columns[3]}};
}
Mat4 Inverse(const Mat4& m);  // all zeros if there is none
