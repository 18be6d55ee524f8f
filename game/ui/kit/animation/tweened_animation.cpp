#include "game/ui/kit/animation/tweened_animation.hpp"

void TweenedAnimation::Build() {
  if (!IsBuilt()) _tween = MakeTween().Rewind();
}

Task<> TweenedAnimation::Enter(bool instant) {
  Build();
  _tween.Rewind().Play();
  if (instant) _tween.Complete();
  return _tween.Done();
}

Task<> TweenedAnimation::Exit(bool instant) {
  Build();
  _tween.Complete();
  if (instant)
    _tween.Rewind();
  else
    _tween.PlayBackwards();
  return _tween.Done();
}
