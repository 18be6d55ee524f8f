// The colours of a ghost, in a material with the shader "ghost": a faint body with bright edges, which can fade.
#pragma once
#include "engine/render/renderer.hpp"

class GhostPaint {
 public:
  // To be called in every frame of a fade. `shown` may contain renderers that were destroyed.
  void Apply(auto&& shown, Color body, Color rim, Color emission, float opacity = 1) {
    body.A *= opacity;
    _values.Set("_BaseColor", body);
    _values.Set("_RimColor", rim * opacity);
    _values.Set("_GhostEmission", emission * opacity);
    for (const auto& renderer : shown)
      if (renderer) renderer->Override(_values);
  }

 private:
  PropertySet _values;  // reused, so that a fade allocates no memory in each frame
};
