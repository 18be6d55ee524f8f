// Paints a rectangle of the world as a map maker would: washes of colour and lines of ink on parchment.
#pragma once
#include <cstdint>
#include <vector>

#include "engine/math/bounds.hpp"
#include "engine/math/vector.hpp"

struct MapSurvey;

// Everything that is painted depends on its place in the world alone, so pictures of one scale meet without a seam.
struct MapPicture {
  using Paint = Vec3;  // red, green and blue from 0 to 1
  static constexpr Paint Paper{0.93f, 0.86f, 0.70f}, Ink{0.27f, 0.18f, 0.12f};

  Vec2 Origin;  // its lower left corner, in metres
  float PixelsPerMetre = 1;
  int Width = 0, Height = 0;
  std::vector<uint8_t> Pixels;  // four bytes each, the lowest row first

  Paint At(int x, int y) const {
    const uint8_t* pixel = &Pixels[4 * size_t(y * Width + x)];
    return Paint{float(pixel[0]), float(pixel[1]), float(pixel[2])} / 255;
  }
  void Set(int x, int y, Paint paint) {
    uint8_t* pixel = &Pixels[4 * size_t(y * Width + x)];
    for (float part : {paint.X, paint.Y, paint.Z, 1.f}) *pixel++ = uint8_t(Clamp01(part) * 255 + 0.5f);
  }
};

MapPicture PaintMap(const MapSurvey& survey, const Rect& area, float pixelsPerMetre);  // can be called on any thread

// The two steps of PaintMap.
void PaintMapGround(const MapSurvey& survey, MapPicture& picture);
void PaintMapThings(const MapSurvey& survey, MapPicture& picture);
