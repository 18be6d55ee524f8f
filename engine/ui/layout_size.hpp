// How large something would like to be.
#pragma once
#include <cstdint>

#include "engine/math/vector.hpp"

enum class Axis : uint8_t { X, Y };
constexpr float& On(Axis axis, Vec2& of) { return axis == Axis::X ? of.X : of.Y; }
constexpr float On(Axis axis, const Vec2& of) { return axis == Axis::X ? of.X : of.Y; }

struct LayoutSize {  // -1: says nothing about it
  float Min = -1, Preferred = -1, Max = -1;
  float Flexible = -1;  // its share of the room that is left
  friend constexpr bool operator==(const LayoutSize&, const LayoutSize&) = default;
};

// Texts, layout groups and layout elements tell the group above them what they need: first the width, then, when that
// is settled, the height.
struct ILayoutWish {
  virtual LayoutSize MeasureX() = 0;
  virtual LayoutSize MeasureY() = 0;
  virtual int LayoutPriority() const { return 0; }  // the highest that says something counts; of equal ones the larger

 protected:
  ~ILayoutWish() = default;
};

// For components that lay something out whenever their rectangle has got another size, before it is drawn.
struct IResized {
  virtual void OnResized() = 0;

 protected:
  ~IResized() = default;
};
