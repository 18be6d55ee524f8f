// The size that an object of the interface asks for.
#pragma once
#include <cstdint>

#include "engine/math/vector.hpp"

enum class Axis : uint8_t { X, Y };
constexpr float& On(Axis axis, Vec2& of) { return axis == Axis::X ? of.X : of.Y; }
constexpr float On(Axis axis, const Vec2& of) { return axis == Axis::X ? of.X : of.Y; }

struct LayoutSize {  // -1: no wish
  float Min = -1, Preferred = -1, Max = -1;
  float Flexible = -1;  // its weight when the room that is left is divided
  friend constexpr bool operator==(const LayoutSize&, const LayoutSize&) = default;
};

// Texts, layout groups and layout elements use this to ask the group above them for a size. Heights are measured after
// widths have been set.
struct ILayoutWish {
  virtual LayoutSize MeasureX() = 0;
  virtual LayoutSize MeasureY() = 0;
  // If several components of an object have a wish, the highest priority counts, then the larger wish.
  virtual int LayoutPriority() const { return 0; }

 protected:
  ~ILayoutWish() = default;
};

// For components that have to be notified when the size of their rectangle has changed, before it is drawn.
struct IResized {
  virtual void OnResized() = 0;

 protected:
  ~IResized() = default;
};
