// Outlines written as text, as in SVG's path data, and how they become pixels.
#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/math/bounds.hpp"

// The commands M, L, H, V, C, Q and Z, in capitals for places and in small letters for ways; y goes down.
class VectorPath {
 public:
  explicit VectorPath(std::string_view text);  // throws std::invalid_argument for what is no path

  // Coverage of `size` by `size` pixels, the top row first, of a drawing `extent` units wide. A line is that many units
  // thick and round at its ends; 0 fills the outlines, and where they overlap an even number of times is a hole.
  std::vector<uint8_t> Draw(float extent, int size, float line) const;
  // The same of any piece of the drawing, from `corner` to the right and down, at so many pixels a unit.
  std::vector<uint8_t> Draw(Vec2 corner, float pixelsPerUnit, Vec2Int size, float line) const;

  void Turn(float degrees, Vec2 about);  // clockwise
  Rect Around() const;                   // all its points lie within

 private:
  struct Contour {
    std::vector<Vec2> Points;
    std::vector<bool> IsBend;  // a control point of a cubic curve
    bool IsClosed = false;
  };
  struct Sheet;  // that it is drawn on
  void Fill(const Sheet& sheet) const;
  void DrawLines(const Sheet& sheet, float width) const;

  std::vector<Contour> _contours;
};
