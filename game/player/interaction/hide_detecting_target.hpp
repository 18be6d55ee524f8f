// Belongs on a creature that looks like something else: no marker gives it away.
#pragma once
#include "engine/scene/component.hpp"
#include "game/core/activation_stack.hpp"

class HideDetectingTarget : public Component {
 public:
  ActivationStack Deactivator;  // active while the creature is out of its disguise
};
