/*
 * Builds a tween that raises a group's alpha from 0 to the value it has when the tween is made.
 */
#include "game/ui/kit/animation/fade_animation.hpp"

#include "engine/data/types.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/ui_group.hpp"

REGISTER_TYPE(FadeAnimation);

void FadeAnimation::Describe(Fields& f) {
  f("canvasGroup", _canvasGroup, Fill::Self);
  f("duration", _duration);
  f("delay", Delay);
  f("unscaledTime", _unscaledTime);
}

Tween FadeAnimation::MakeTween() {
  // With no group assigned, one is found on the object or added to it.
  if (!_canvasGroup) _canvasGroup = &Object().FindOrAdd<UiGroup>();
  auto fade = [this](float alpha) { _canvasGroup->SetAlpha(alpha); };
  return Tweens::Value(this, 0.f, _canvasGroup->Alpha(), _duration, fade).Delay(Delay).On(ClockOf(_unscaledTime));
}
