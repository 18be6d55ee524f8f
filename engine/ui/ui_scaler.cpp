/*
 * Derives the interface's scale from the screen's ratios to the reference size.
 */
#include "engine/ui/ui_scaler.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(UiScaler);

float UiScaler::ScaleFor(Vec2 screen) const {
  const Vec2 ratio{screen.X / std::max(Reference.X, 1.f), screen.Y / std::max(Reference.Y, 1.f)};
  if (Match <= 0) return ratio.X;
  if (Match >= 1) return ratio.Y;
  // Mixing logarithms lets ratios of 2 and 0.5 cancel out to 1 at Match 0.5.
  return std::exp2(LerpUnclamped(std::log2(ratio.X), std::log2(ratio.Y), Match));
}
