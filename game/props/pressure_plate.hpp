// On or above a body that the hero's weight presses down instead of pushing it away.
#pragma once
#include "engine/math/scalar.hpp"
#include "engine/scene/component.hpp"

class PressurePlate : public Component {
 public:
  double PlayerPressedAt = -Infinity;
};
