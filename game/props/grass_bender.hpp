// On a character: grass gives way around it while this is enabled.
#pragma once
#include "engine/scene/scene_object.hpp"

class GrassBender : public Component {
 public:
  static constexpr size_t Most = 10;  // the first that were enabled; content/shaders/bending.glsl has as many

  void OnEnabled() override;
  void OnDisabled() override;
};
