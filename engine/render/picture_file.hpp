// Turns the pixels of a texture or render target into the bytes of a file.
#pragma once
#include <cstdint>
#include <vector>

#include "engine/platform/codec.hpp"

namespace Render {
// Expects four bytes a pixel, the bottom row first.
inline Bytes Png(int width, int height, const std::vector<uint8_t>& pixels) {
  std::vector<uint8_t> fromAbove;
  fromAbove.reserve(pixels.size());
  const auto row = std::ptrdiff_t(width) * 4;
  for (auto end = pixels.end(); end - pixels.begin() >= row; end -= row)
    fromAbove.insert(fromAbove.end(), end - row, end);
  return Codec::Png({width, height, fromAbove});
}
}  // namespace Render
