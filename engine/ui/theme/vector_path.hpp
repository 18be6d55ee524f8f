// Outlines written as text, as in SVG's path data, and how they become pixels.
#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/math/vector.hpp"

// The commands M, L, H, V, C, Q and Z, in capitals for places and in small letters for ways; y goes down.
class VectorPath {
 public:
  explicit VectorPath(std::string_view text);  // throws std::invalid_argument for what is no path

  // Coverage of `size` by `size` pixels, the top row first, of a drawing `extent` units wide. A line is that many units
  // thick and round at its ends; 0 fills the outlines, and where they overlap an even number of times is a hole.
  std::vector<uint8_t> Draw(float extent, int size, float line) const;

 private:
  struct Contour {
    std::vector<Vec2> Points;
    std::vector<bool> IsBend;  // a control point of a cubic curve
    bool IsClosed = false;
  };
  std::vector<Contour> _contours;
};
