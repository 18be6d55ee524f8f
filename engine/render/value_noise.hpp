// Soft randomness over a plane: the same on every machine, since it uses only integers and basic arithmetic.
#pragma once
#include <cstdint>

#include "engine/math/vector.hpp"

namespace ValueNoise {
// A value from 0 to 1 for each crossing of a grid.
constexpr float Grain(int x, int y, uint32_t seed) {
  uint32_t bits = uint32_t(x) * 0x9E3779B1u ^ uint32_t(y) * 0x85EBCA77u ^ seed * 0xC2B2AE3Du;
  bits = (bits ^ bits >> 15) * 0x2C1B3C6Du;
  bits = (bits ^ bits >> 12) * 0x297A2D39u;
  return float((bits ^ bits >> 15) & 0xffff) / 65535;
}

// Blended between the crossings. With a period, the pattern repeats after that many of them.
inline float Smooth(Vec2 at, uint32_t seed, int period = 0) {
  float left = std::floor(at.X), low = std::floor(at.Y);
  auto soften = [](float t) { return t * t * (3 - 2 * t); };
  auto wrap = [&](float cell) {
    int whole = int(cell);
    return period ? (whole % period + period) % period : whole;
  };
  int x0 = wrap(left), x1 = wrap(left + 1), y0 = wrap(low), y1 = wrap(low + 1);
  float a = soften(at.X - left), b = soften(at.Y - low);
  return LerpUnclamped(LerpUnclamped(Grain(x0, y0, seed), Grain(x1, y0, seed), a),
                       LerpUnclamped(Grain(x0, y1, seed), Grain(x1, y1, seed), a), b);
}
}  // namespace ValueNoise
