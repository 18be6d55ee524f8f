// The base of animations that enter by one tween and exit by playing it backwards.
#pragma once
#include "engine/scene/component.hpp"
#include "engine/tween/tween.hpp"
#include "game/ui/kit/animation/panel_animation.hpp"

// From its waking to its first Enter the element waits at the start, out of sight.
class TweenedAnimation : public Component, public IPanelAnimation {
 public:
  Task<> Enter(bool instant = false) override;
  Task<> Exit(bool instant = false) override;
  void Complete() { _tween.Complete(); }  // jumps to where it rests, and ends the wait
  const ::Tween& Tween() const { return _tween; }

  void OnCreated() override { Build(); }
  void OnDestroyed() override { _tween.Kill(); }

 protected:
  virtual ::Tween MakeTween() = 0;  // that ends as the element is now
  bool IsBuilt() const { return _tween != ::Tween(); }
  static Clock ClockOf(bool unscaledTime) { return unscaledTime ? Clock::Unscaled : Clock::Scaled; }

 private:
  void Build();
  ::Tween _tween;
};
