// The edge of a panel or button, and lines that run along it further in or out.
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

// All lines along one outline have equally many points, each opposite that of the next line, so that strips between
// them need no search. They run clockwise from the left edge.
class ShapeOutline {
 public:
  ShapeOutline(const Rect& area, Corner corner, float radius);

  int PointsOfCorner() const { return _points; }
  int Count() const { return 4 * _points; }
  void At(float inset, std::vector<Vec2>& line) const;  // below 0 it lies outside

 private:
  Vec2 CornerPoint(float inset, float way) const;  // from the corner inwards
  Rect _area;
  Corner _corner;
  float _radius;
  int _points;
};
