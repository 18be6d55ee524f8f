// The base of animations that enter by one tween and exit by playing it backwards.
#pragma once
#include "engine/scene/component.hpp"
#include "engine/tween/tween.hpp"
#include "game/ui/kit/animation/panel_animation.hpp"

// From OnCreated until the first Enter, the element stays as it is at the start of the animation.
class TweenedAnimation : public Component, public IPanelAnimation {
 public:
  Task<> Enter(bool instant = false) override;
  Task<> Exit(bool instant = false) override;
  void Complete() { _tween.Complete(); }  // jumps to the end, which also ends the task of Enter
  const ::Tween& Tween() const { return _tween; }

  void OnCreated() override { Build(); }
  void OnDestroyed() override { _tween.Kill(); }

 protected:
  virtual ::Tween MakeTween() = 0;  // returns a tween that ends in the element's present state
  bool IsBuilt() const { return _tween != ::Tween(); }
  static Clock ClockOf(bool unscaledTime) { return unscaledTime ? Clock::Unscaled : Clock::Scaled; }

 private:
  void Build();
  ::Tween _tween;
};
