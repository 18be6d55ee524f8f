// Animations for elements that pop up, and for elements that unroll vertically.
#pragma once
#include "game/ui/kit/animation/tweened_animation.hpp"

// Pops up. It runs on the game's time, so don't use it in a window that can be opened while the game is paused.
class ScaleAnimation : public TweenedAnimation {
 public:
  void Describe(Fields& f) override {
    f("fromScale", _fromScale);
    f("delay", _delay);
  }

 private:
  ::Tween MakeTween() override;
  float _fromScale = 0.5f, _delay = 0;
};

class ScaleYAnimation : public TweenedAnimation {
 public:
  void Describe(Fields& f) override { f("unscaledTime", _unscaledTime); }

 private:
  ::Tween MakeTween() override;
  bool _unscaledTime = false;
};
