// Axis-aligned boxes in space, and rectangles.
#pragma once
#include "engine/math/matrix.hpp"

// Both corners belong to the box, so boxes that merely share a face touch, and a single point is a
// box of size 0.
struct Bounds {
  Vec3 Min, Max;

  static constexpr Bounds Around(Vec3 center, Vec3 size) { return {center - size * 0.5f, center + size * 0.5f}; }
  // The start for a union: the first With replaces the infinities. Nothing().With({1, 2, 3}) has
  // both corners at {1, 2, 3}.
  static constexpr Bounds Nothing() { return {{Infinity, Infinity, Infinity}, {-Infinity, -Infinity, -Infinity}}; }

  constexpr Vec3 Center() const { return (Min + Max) * 0.5f; }
  constexpr Vec3 Size() const { return Max - Min; }
  constexpr Vec3 Extents() const { return Size() * 0.5f; }
  // Looks at x alone, since Nothing() is inverted along all three axes at once.
  constexpr bool IsEmpty() const { return Min.X > Max.X; }
  // A point is inside if taking it in would move neither corner.
  constexpr bool Contains(Vec3 p) const { return ::Min(Min, p) == Min && ::Max(Max, p) == Max; }
  constexpr bool Touches(const Bounds& b) const {
    return Min.X <= b.Max.X && b.Min.X <= Max.X && Min.Y <= b.Max.Y && b.Min.Y <= Max.Y && Min.Z <= b.Max.Z &&
           b.Min.Z <= Max.Z;
  }
  // A point inside comes back unchanged.
  constexpr Vec3 Closest(Vec3 p) const { return ::Max(Min, ::Min(Max, p)); }
  constexpr Bounds With(Vec3 p) const { return {::Min(Min, p), ::Max(Max, p)}; }
  constexpr Bounds With(const Bounds& b) const { return {::Min(Min, b.Min), ::Max(Max, b.Max)}; }
  // A negative margin shrinks the box and can invert it: from 0 to 2, a margin of -1.5 gives 1.5
  // to 0.5.
  constexpr Bounds Grown(float margin) const { return {Min - Vec3::One * margin, Max + Vec3::One * margin}; }
  friend constexpr bool operator==(const Bounds&, const Bounds&) = default;
};
Bounds operator*(const Mat4& place, const Bounds& box);  // the axis-aligned box around the transformed one

// Contains includes Min but not Max, so a point on the edge between two neighbours lies in one of
// them, and such neighbours don't touch.
struct Rect {  // on the screen and on canvases, y goes up
  Vec2 Min, Max;
  constexpr Vec2 Size() const { return Max - Min; }
  constexpr Vec2 Center() const { return (Min + Max) * 0.5f; }
  constexpr float Width() const { return Max.X - Min.X; }
  constexpr float Height() const { return Max.Y - Min.Y; }
  constexpr bool Contains(Vec2 p) const { return p.X >= Min.X && p.X < Max.X && p.Y >= Min.Y && p.Y < Max.Y; }
  constexpr bool Touches(const Rect& r) const {
    return Min.X < r.Max.X && r.Min.X < Max.X && Min.Y < r.Max.Y && r.Min.Y < Max.Y;
  }
  friend constexpr bool operator==(const Rect&, const Rect&) = default;
};

// Because Max is outside, the width is a plain difference: from 2 to 5 there are the three columns
// 2, 3 and 4.
struct RectInt {  // of whole numbers; Max itself lies outside
  Vec2Int Min, Max;
  constexpr int Width() const { return Max.X - Min.X; }
  constexpr int Height() const { return Max.Y - Min.Y; }
  constexpr bool IsEmpty() const { return Max.X <= Min.X || Max.Y <= Min.Y; }
  constexpr bool Contains(Vec2Int p) const { return p.X >= Min.X && p.X < Max.X && p.Y >= Min.Y && p.Y < Max.Y; }
  // Empty rectangles count too: joining one at {0, 0} with {5, 5} to {6, 6} gives {0, 0} to {6,
  // 6}.
  constexpr RectInt With(const RectInt& r) const {
    return {{std::min(Min.X, r.Min.X), std::min(Min.Y, r.Min.Y)}, {std::max(Max.X, r.Max.X), std::max(Max.Y, r.Max.Y)}};
  }
  friend constexpr bool operator==(const RectInt&, const RectInt&) = default;
};
