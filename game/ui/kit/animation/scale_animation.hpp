// Elements that pop up, and those that unroll.
#pragma once
#include "game/ui/kit/animation/tweened_animation.hpp"

// In the game's time: not for a window that may open while it is paused.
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
