// What a camera or a light can see of the world: six planes.
#pragma once
#include "engine/math/bounds.hpp"

struct Frustum {
  Vec4 Planes[6]{{0, 0, 0, -1}};  // x, y, z point inwards; by default it sees nothing

  static Frustum Of(const Mat4& worldToClip);
  // Whether any part of the box may be in view, or come into view while the box moves by `way`.
  bool Sees(Vec3 center, Vec3 extents, Vec3 way = {}) const {
    for (const Vec4& p : Planes) {
      float reach = std::abs(p.X) * extents.X + std::abs(p.Y) * extents.Y + std::abs(p.Z) * extents.Z;
      reach += std::max(p.X * way.X + p.Y * way.Y + p.Z * way.Z, 0.f);
      if (p.X * center.X + p.Y * center.Y + p.Z * center.Z + p.W < -reach) return false;
    }
    return true;
  }
  bool Holds(Vec3 center, Vec3 extents) const {  // whether the whole box is in view
    for (const Vec4& p : Planes) {
      float reach = std::abs(p.X) * extents.X + std::abs(p.Y) * extents.Y + std::abs(p.Z) * extents.Z;
      if (p.X * center.X + p.Y * center.Y + p.Z * center.Z + p.W < reach) return false;
    }
    return true;
  }
  bool Sees(const Bounds& box) const { return Sees(box.Center(), box.Extents()); }
};
