// Helpers that the parts of the title picture share.
#pragma once
#include "engine/ui/ui_graphic.hpp"

namespace Splash {
constexpr float Smooth(float x) {
  x = Clamp01(x);
  return x * x * (3 - 2 * x);
}

inline bool Approximately(float a, float b) { return std::abs(a - b) <= 1e-6f * std::max(std::abs(a), std::abs(b)); }

inline void SetAlpha(UiGraphic& graphic, float alpha) {
  if (!Approximately(graphic.Tint().A, alpha)) graphic.SetTint(graphic.Tint().WithAlpha(alpha));
}
}  // namespace Splash
