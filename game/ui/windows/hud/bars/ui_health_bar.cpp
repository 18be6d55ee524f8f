/*
 * Draws a value at once and lets a second, delayed part shrink after it, so that a loss stays
 * visible for a while. SetValue moves the main part and queues each drop with the time at which it
 * falls due; FollowDueDrops, called on each frame, starts the shrinking. A rise skips the queue.
 * The colour effects share one tween and go back to a fill colour that is remembered before the
 * first change.
 */
#include "game/ui/windows/hud/bars/ui_health_bar.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/scene.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/ui_rect.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"

REGISTER_TYPE(UIHealthBar);

static constexpr float DialStart = 135, DialSweep = 180;  // degrees

void UIHealthBar::Describe(Fields& f) {
  f("main", _main, Fill::Required);
  f("moved", _moved, Fill::Required);
  f("locked", _locked);
  f("label", _label);
  f("radial", _radial);
  f("rightToLeft", _rightToLeft);
  f("thresholdMarkWidth", _thresholdMarkWidth);
  f("shrinkingDelay", ShrinkingDelay);
  f("shrinkingDuration", ShrinkingDuration);
}

// The upper bound is never below the lower, because std::clamp requires that. With a reversed
// range the result is `_min`.
float UIHealthBar::Clamped(float value) const { return std::clamp(value, _min, std::max(_min, _max)); }

void UIHealthBar::SetRange(float min, float max) {
  if (!Alive()) return;
  _min = min;
  _max = max;
  Show(*_main, _value);
  ShowMoved(_movedValue);
  SetLockedMaxValue(_lockedValue);
}

void UIHealthBar::SetValue(float value) {
  if (!Alive()) return;
  _value = value;
  const float shown = Clamped(value);
  Show(*_main, shown);
  ShowLabel();

  // The first value and any rise above the delayed part move it at once. Drops still waiting are
  // discarded, or they would pull it down later to an outdated value.
  if (!std::exchange(_initialized, true) || _movedValue < shown) {
    _pendingDrops.clear();
    _movedTween.Kill();
    ShowMoved(shown);
    return;
  }
  // With nothing waiting or moving and the value unchanged, there is no drop to queue.
  const bool isAtRest = _pendingDrops.empty() && !_movedTween.Playing() && _movedValue == shown;
  if (isAtRest) return;
  _pendingDrops.push_back({Time::Now() + ShrinkingDelay, shown});
  FollowDueDrops();
}

void UIHealthBar::SetLockedMaxValue(float locked) {
  if (!Alive()) return;
  _lockedValue = locked;
  ShowLabel();
  if (!_locked) return;
  _locked->SetFill(InverseLerp(_min, _max, locked));
  _locked->Object().SetActive(locked > 0);
}

void UIHealthBar::Show(UiImage& part, float value) const {
  part.SetFill(InverseLerp(_min, _max, value));
  if (_radial) part.Tf().SetLocalRotation(Quat::Euler(0, 0, DialStart + Clamp01(Clamped(value)) * DialSweep));
}

void UIHealthBar::ShowMoved(float value) { Show(*_moved, _movedValue = Clamped(value)); }

// The second number is the maximum that can be reached: a value of 30 with a maximum of 100 and 20
// locked reads 30/80.
void UIHealthBar::ShowLabel() {
  if (!_label) return;
  _labelText.clear();
  AppendNumber(_labelText, _value);
  _labelText += '/';
  AppendNumber(_labelText, _max - _lockedValue);
  _label->SetText(_labelText);
}

void UIHealthBar::FollowDueDrops() {
  const auto waiting = std::ranges::find_if(_pendingDrops, [](const Drop& drop) { return drop.Due > Time::Now(); });
  if (waiting == _pendingDrops.begin()) return;
  const float target = std::prev(waiting)->Value;
  _pendingDrops.erase(_pendingDrops.begin(), waiting);
  _movedTween.Kill();
  _movedTween = Tweens::Value(this, _movedValue, target, ShrinkingDuration, [this](float value) { ShowMoved(value); });
}

// Remembers the original colour on the first call. The colour methods go through here before they
// change the tint, so ResetFillColor can restore it.
Ref<UiImage> UIHealthBar::TryGetFill() {
  if (_main && !_fillColor) _fillColor = _main->Tint();
  return _main;
}

void UIHealthBar::SetFillColor(Color color) {
  _fillTween.Kill();
  if (auto fill = TryGetFill()) fill->SetTint(color);
}

void UIHealthBar::ResetFillColor() {
  if (TryGetFill()) SetFillColor(*_fillColor);
}

Tween UIHealthBar::TintFill(Color from, Color to, float duration) {
  SetFillColor(from);
  return _fillTween = Tweens::Value(this, from, to, duration, [this](Color color) { _main->SetTint(color); });
}

void UIHealthBar::BlinkFill(Color color, float period) {
  // The period covers the way there and back, so one pass takes half of it.
  if (TryGetFill()) TintFill(*_fillColor, color, period / 2).Yoyo();
}

void UIHealthBar::FlashFill(Color flash, Color to, float duration) {
  if (TryGetFill()) TintFill(flash, to, duration);
}

void UIHealthBar::Shake(float duration, float strength) {
  // Finishes the last shake first, so the new one starts from the resting position and not from a
  // shaken one.
  _shakeTween.Complete();
  const Ref<UiRect> area = Find<UiRect>();
  _shakeTween = Tweens::Shake(
      this, [area] { return area->AnchoredPosition(); }, Vec2{strength, strength}, duration,
      [area](Vec2 position) { area->SetAnchoredPosition(position); });
}

void UIHealthBar::ShowThresholdMark(float value, Color color) {
  if (_radial || !_main) return;
  if (!_thresholdMark) {
    _thresholdMark = &Object().InScene()->Create<UiRect>("ThresholdMark", _main->Tf().Parent()).Add<UiImage>();
    _thresholdMark->SetCatchesHits(false);
    _thresholdMark->Object().SetLayer(_main->Tf().Parent()->Object().Layer());
    _thresholdMark->Area().SetSizeDelta({_thresholdMarkWidth, 0});
  }
  // In a range of 0 to 200, a value of 50 puts the mark at 0.25 of the width, or at 0.75 if the
  // bar fills from the right. Both anchors share that x and span the full height, so the mark
  // follows when the bar is resized.
  const float share = InverseLerp(_min, _max, value), x = _rightToLeft ? 1 - share : share;
  _thresholdMark->Area().SetAnchors({x, 0}, {x, 1});
  _thresholdMark->SetTint(color);
  _thresholdMark->Object().SetActive(true);
}

void UIHealthBar::HideThresholdMark() {
  if (_thresholdMark) _thresholdMark->Object().SetActive(false);
}
