// Belongs on a character: grass bends away from it while this is enabled.
#pragma once
#include "engine/scene/scene_object.hpp"

class GrassBender : public Component {
 public:
  static constexpr size_t Most = 10;  // further ones have no effect; content/shaders/bending.glsl has the same number

  void OnEnabled() override;
  void OnDisabled() override;
};
