// Slides an element to its place.
#pragma once
#include "game/ui/kit/animation/tweened_animation.hpp"

class MoveAnimation : public TweenedAnimation, public IPanelAnimationDelay {
 public:
  Vec2 RestPosition() const;  // anchored
  void Describe(Fields& f) override;

 private:
  ::Tween MakeTween() override;
  UiRect& Moved() const;

  Ref<UiRect> _rectTransform;  // none: its own
  Vec2 _startFrom;             // from where it rests
  float _duration = 0.25f;
  Ease _ease = Ease::OutQuad;
  bool _unscaledTime = false;
  Vec2 _restPosition;
};
