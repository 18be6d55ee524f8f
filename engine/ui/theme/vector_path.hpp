// Outlines written as text, as in SVG's path data, and how they become pixels.
#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/math/bounds.hpp"

// The commands M, L, H, V, C, Q and Z: capitals take absolute points, small letters relative ones. y goes down.
class VectorPath {
 public:
  explicit VectorPath(std::string_view text);  // throws std::invalid_argument if the text isn't a valid path

  // Draws the area from the origin to (`extent`, `extent`) into `size` by `size` pixels, and returns the coverage of
  // each pixel, the top row first. `line` is the width of the lines, which have round ends; 0 fills the outlines by the
  // even-odd rule.
  std::vector<uint8_t> Draw(float extent, int size, float line) const;
  // The same for a part of the drawing, whose upper left corner is `corner`. `size` is in pixels.
  std::vector<uint8_t> Draw(Vec2 corner, float pixelsPerUnit, Vec2Int size, float line) const;

  void Turn(float degrees, Vec2 about);  // clockwise
  Rect Around() const;                   // the box around all points

 private:
  struct Contour {
    std::vector<Vec2> Points;
    std::vector<bool> IsBend;  // a control point of a cubic curve
    bool IsClosed = false;
  };
  struct Sheet;  // the bitmap that it is drawn on
  void Fill(const Sheet& sheet) const;
  void DrawLines(const Sheet& sheet, float width) const;

  std::vector<Contour> _contours;
};
