// Hides the canvas beside it while any window is open.
#pragma once
#include "engine/scene/component.hpp"
#include "game/core/activation_stack.hpp"

class WindowStack;

class CanvasHider : public Component {
 public:
  ActivationStack Hider;  // others may hide it too

  void OnCreated() override;

 private:
  void UpdateUI(const WindowStack& windows);
};
