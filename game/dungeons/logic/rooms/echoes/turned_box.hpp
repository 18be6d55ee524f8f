// A box that may lie in any direction.
#pragma once
#include <algorithm>
#include <array>

#include "engine/math/bounds.hpp"

struct TurnedBox {
  Vec3 Centre;
  std::array<Vec3, 3> HalfAxes;  // from the centre to the middles of its faces

  Bounds Around() const {
    Vec3 half;
    for (Vec3 axis : HalfAxes) half += {std::abs(axis.X), std::abs(axis.Y), std::abs(axis.Z)};
    return Bounds::Around(Centre, half * 2);
  }

  // Whether the boxes are at most `margin` apart. If it is negative, they must overlap by that much. Only the face
  // normals are tested as separating axes, so edges that pass each other closely count as touching.
  bool Overlaps(const TurnedBox& other, float margin) const {
    auto isApart = [&](Vec3 axis) {
      constexpr float Flat = 0.0001f;
      if (LengthSquared(axis) < Flat) return false;
      const Vec3 along = Normalized(axis);
      float reach = margin;
      for (const TurnedBox* box : {this, &other})
        for (Vec3 half : box->HalfAxes) reach += std::abs(Dot(half, along));
      return std::abs(Dot(Centre - other.Centre, along)) > reach;
    };
    return std::ranges::none_of(HalfAxes, isApart) && std::ranges::none_of(other.HalfAxes, isApart);
  }
};
