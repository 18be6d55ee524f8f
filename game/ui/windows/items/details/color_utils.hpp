// Lighter and darker shades of a colour.
#pragma once
#include "engine/math/color.hpp"

namespace ColorUtils {
constexpr Color AdjustBrightness(Color color, float factor, float delta) {
  auto adjust = [&](float channel) { return Clamp01(channel * factor + delta); };
  return {adjust(color.R), adjust(color.G), adjust(color.B), color.A};
}
}  // namespace ColorUtils
