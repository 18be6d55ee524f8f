// The edge of a panel or button, and parallel lines inside or outside of it.
#pragma once
#include <cstdint>
#include <vector>

#include "engine/math/bounds.hpp"

enum class Corner : uint8_t {
  Square,
  Round,
  Cut,    // straight across
  Scoop,  // a quarter of a circle is missing
  Step,   // a square is missing
};

// All lines of an outline have the same number of points, clockwise from the left edge. Points with the same index lie
// opposite each other, which makes it easy to fill the strip between two lines.
class ShapeOutline {
 public:
  ShapeOutline(const Rect& area, Corner corner, float radius);

  int PointsOfCorner() const { return _points; }
  int Count() const { return 4 * _points; }
  void At(float inset, std::vector<Vec2>& line) const;  // the line at this distance inside the edge; negative: outside

 private:
  Vec2 CornerPoint(float inset, float way) const;  // relative to the corner; positive values lead inwards
  Rect _area;
  Corner _corner;
  float _radius;
  int _points;
};
