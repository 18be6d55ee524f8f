// On a creature that passes for something else: no marker gives it away.
#pragma once
#include "engine/scene/component.hpp"
#include "game/core/activation_stack.hpp"

class HideDetectingTarget : public Component {
 public:
  ActivationStack Deactivator;  // active once it has shown itself
};
