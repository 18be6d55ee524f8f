/*
 * Builds a tween that slides an element from an offset to the place where it stands when the tween
 * is made.
 */
#include "game/ui/kit/animation/move_animation.hpp"

#include "engine/data/types.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/ui_rect.hpp"

REGISTER_TYPE(MoveAnimation);

void MoveAnimation::Describe(Fields& f) {
  f("rectTransform", _rectTransform);
  f("startFrom", _startFrom);
  f("duration", _duration);
  f("ease", _ease);
  f("delay", Delay);
  f("unscaledTime", _unscaledTime);
}

UiRect& MoveAnimation::Moved() const { return _rectTransform ? *_rectTransform : *Find<UiRect>(); }

// Once built, the element may be in mid-slide, so the stored place is returned.
Vec2 MoveAnimation::RestPosition() const { return IsBuilt() ? _restPosition : Moved().AnchoredPosition(); }

Tween MoveAnimation::MakeTween() {
  _restPosition = Moved().AnchoredPosition();
  auto place = [this](Vec2 position) { Moved().SetAnchoredPosition(position); };
  // Resting at 100 with an offset of -30, it starts at 70.
  return Tweens::Value(this, _restPosition + _startFrom, _restPosition, _duration, place)
      .Ease(_ease)
      .Delay(Delay)
      .On(ClockOf(_unscaledTime));
}
