#include "engine/math/noise.hpp"

#include <cstdint>

#include "engine/math/vector.hpp"

// Each point with whole coordinates has the value 0 (0.5 in the result), and a slope in a direction of its own. Between
// these points, the slopes of the nearest four are blended.
float PerlinNoise(float x, float y) {
  float column = std::floor(x), row = std::floor(y);
  Vec2 at{x - column, y - row};
  auto slope = [&](int right, int up) {
    constexpr float D = 0.70710678f;
    constexpr Vec2 Directions[]{{1, 0}, {D, D}, {0, 1}, {-D, D}, {-1, 0}, {-D, -D}, {0, -1}, {D, -D}};
    uint32_t bits = uint32_t(int64_t(column) + right) * 0x9E3779B1u ^ uint32_t(int64_t(row) + up) * 0x85EBCA77u;
    bits = (bits ^ bits >> 15) * 0x2C1B3C6Du;
    bits = (bits ^ bits >> 12) * 0x297A2D39u;
    return Dot(Directions[(bits ^ bits >> 15) & 7], at - Vec2{float(right), float(up)});
  };
  auto soften = [](float t) { return t * t * t * (t * (t * 6 - 15) + 10); };
  float toRight = soften(at.X), up = soften(at.Y);
  float value = LerpUnclamped(LerpUnclamped(slope(0, 0), slope(1, 0), toRight),
                              LerpUnclamped(slope(0, 1), slope(1, 1), toRight), up);
  constexpr float Highest = 0.70710678f;  // in the middle of four points, if all their slopes rise towards it
  return Clamp01((value / Highest + 1) / 2);
}
