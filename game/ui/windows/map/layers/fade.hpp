// Fades layers of the map in and out.
#pragma once
#include "engine/tween/tweens.hpp"
#include "engine/ui/ui_group.hpp"

// Fades the layer from its present alpha. A fade that is under way is replaced.
inline Tween FadeLayer(UiGroup& layer, bool visible, double seconds) {
  Tweens::KillAll(&layer);
  return Tweens::Value(&layer, layer.Alpha(), visible ? 1.f : 0.f, seconds,
                       [&layer](float alpha) { layer.SetAlpha(alpha); });
}
