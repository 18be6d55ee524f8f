// Gives a scene its own sky, fog and ambient light. Of several, the one that was enabled last applies.
#pragma once
#include "engine/render/atmosphere.hpp"
#include "engine/scene/component.hpp"

class SceneAtmosphere : public Component {
 public:
  Atmosphere Air;
  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;
};
