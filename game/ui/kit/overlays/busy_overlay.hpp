// Covers the whole screen during something that must not be interrupted, such as the opening of a shop's chest.
#pragma once
#include "engine/scene/component.hpp"
#include "game/core/activation_stack.hpp"

class FadeAnimation;
class WindowBase;

// While the Activator is active, no control below the overlay can be pressed, and Back does nothing. Keys that open
// windows still work.
class BusyOverlay : public Component {
 public:
  static inline Ref<BusyOverlay> Current;  // the scene's overlay, or null
  static bool IsHeld() { return Current && Current->Activator.IsActive(); }

  ActivationStack Activator;

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Task<> Show(bool held);
  void BlockWindow(bool held);

  Ref<FadeAnimation> _fade;
  Ref<WindowBase> _blocked;  // the topmost window, while the overlay is active
};
