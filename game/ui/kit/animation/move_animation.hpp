// Slides an element to its place.
#pragma once
#include "game/ui/kit/animation/tweened_animation.hpp"

class MoveAnimation : public TweenedAnimation, public IPanelAnimationDelay {
 public:
  Vec2 RestPosition() const;  // the final anchored position
  void Describe(Fields& f) override;

 private:
  ::Tween MakeTween() override;
  UiRect& Moved() const;

  Ref<UiRect> _rectTransform;  // null: the object's own
  Vec2 _startFrom;             // relative to the final position
  float _duration = 0.25f;
  Ease _ease = Ease::OutQuad;
  bool _unscaledTime = false;
  Vec2 _restPosition;
};
