// How the layers of the map come and go.
#pragma once
#include "engine/tween/tweens.hpp"
#include "engine/ui/ui_group.hpp"

// From where it is now, in place of a fade that is under way.
inline Tween FadeLayer(UiGroup& layer, bool visible, double seconds) {
  Tweens::KillAll(&layer);
  return Tweens::Value(&layer, layer.Alpha(), visible ? 1.f : 0.f, seconds,
                       [&layer](float alpha) { layer.SetAlpha(alpha); });
}
