#include "engine/render/frustum.hpp"

Frustum Frustum::Of(const Mat4& m) {
  auto row = [&](int i) {
    auto at = [&](const Vec4& column) { return (&column.X)[i]; };
    return Vec4{at(m.Columns[0]), at(m.Columns[1]), at(m.Columns[2]), at(m.Columns[3])};
  };
  Frustum f;
  for (int axis = 0; axis < 3; ++axis) {
    f.Planes[axis * 2] = row(3) + row(axis);
    f.Planes[axis * 2 + 1] = row(3) - row(axis);
  }
  return f;
}
