// Covers the whole screen while something that has begun must come to its end: a chest that opens, a purchase.
#pragma once
#include "engine/scene/component.hpp"
#include "game/core/activation_stack.hpp"

class FadeAnimation;
class WindowBase;

// For as long as anybody holds its activator, nothing below can be pressed and Back does nothing.
class BusyOverlay : public Component {
 public:
  static inline Ref<BusyOverlay> Current;  // that of the scene, if it has one
  static bool IsHeld() { return Current && Current->Activator.IsActive(); }

  ActivationStack Activator;

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Task<> Show(bool held);
  void BlockWindow(bool held);

  Ref<FadeAnimation> _fade;
  Ref<WindowBase> _blocked;  // that was the topmost
};
