// Covers the whole screen during something that must not be interrupted, such as an ad or the opening of a chest.
#pragma once
#include "engine/scene/component.hpp"
#include "game/core/activation_stack.hpp"

class FadeAnimation;
class WindowBase;

// While the Activator is active, no control below the overlay can be pressed, and neither Back nor the keys of other
// windows close one.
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
