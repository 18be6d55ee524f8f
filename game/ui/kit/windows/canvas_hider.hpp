// Hides the canvas of its object while any window is open.
#pragma once
#include "engine/scene/component.hpp"
#include "game/core/activation_stack.hpp"

class WindowStack;

class CanvasHider : public Component {
 public:
  ActivationStack Hider;  // other code may use it to hide the canvas, too

  void OnCreated() override;

 private:
  void UpdateUI(const WindowStack& windows);
};
