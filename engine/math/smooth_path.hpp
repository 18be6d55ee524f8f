// A smooth path through points (Catmull-Rom), at constant speed.
#pragma once
#include <vector>

#include "engine/math/vector.hpp"

class SmoothPath {
 public:
  explicit SmoothPath(std::vector<Vec3> points);
  Vec3 At(float t) const;  // t from 0 to 1
  float Length() const { return _lengths.back(); }

 private:
  static constexpr int Pieces = 10;  // between two points, to measure the length
  Vec3 Between(float point) const;   // 1.5 is half way from the second point to the third
  std::vector<Vec3> _points;
  std::vector<float> _lengths;  // of the path up to each piece
};
