// Fades a group in, up to the alpha that it has in its template.
#pragma once
#include "game/ui/kit/animation/tweened_animation.hpp"

class UiGroup;

class FadeAnimation : public TweenedAnimation, public IPanelAnimationDelay {
 public:
  void Describe(Fields& f) override;

 private:
  ::Tween MakeTween() override;

  Ref<UiGroup> _canvasGroup;
  float _duration = 0.2f;
  bool _unscaledTime = false;
};
