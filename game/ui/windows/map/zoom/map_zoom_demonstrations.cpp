/*
 * Runs the looping animations that demonstrate a zoom, either in the centre (hand or mouse) or
 * beside a slider. Play activates the object, starts tweens owned by the component and shows the
 * bubble last. It does not end the tweens of an earlier Play, so Stop has to come between two
 * calls. The hand is not tweened: OnFrame picks its sprite from the time since Play. HideBubble is
 * apart from Stop, so the text can go while the movement continues.
 */
#include "game/ui/windows/map/zoom/map_zoom_demonstrations.hpp"

#include "engine/render/sprite.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/ui_image.hpp"
#include "game/ui/kit/overlays/tooltip.hpp"

REGISTER_TYPE(CentreZoomDemonstration);
REGISTER_TYPE(SliderZoomDemonstration);

// Puts the rect at `from` at once, when the tween is built, even if the tween is a later step of a
// sequence. X is kept. The rect is captured by reference, so it must outlive the tween.
static Tween MoveUpOrDown(const Entity* owner, UiRect& rect, float from, float to, double seconds) {
  const auto setHeight = [&rect](float y) { rect.SetAnchoredPosition({rect.AnchoredPosition().X, y}); };
  setHeight(from);
  return Tweens::Value(owner, from, to, seconds, setHeight);
}

void ZoomDemonstration::HideBubble() { _bubble->Hide(); }

void ZoomDemonstration::Stop() {
  // Kills by owner, which works because the tweens and sequences here are created with `this` as
  // their owner.
  Tweens::KillAll(this);
  Object().SetActive(false);
}

void CentreZoomDemonstration::Describe(Fields& f) {
  ZoomDemonstration::Describe(f);
  f("hand", _hand, Fill::Required);
  f("pinchInFrames", _pinchInFrames);
  f("pinchOutFrames", _pinchOutFrames);
  f("handFramesPerSecond", _handFramesPerSecond);
  f("mouse", _mouse, Fill::Required);
  f("mouseWheel", _mouseWheel, Fill::Required);
  f("mouseWheelTop", _mouseWheelTop);
  f("mouseWheelBottom", _mouseWheelBottom);
  f("mouseWheelSeconds", _mouseWheelSeconds);
  f("mouseArrow", _mouseArrow, Fill::Required);
  f("arrowUp", _arrowUp);
  f("arrowDown", _arrowDown);
  f("arrowBounce", _arrowBounce);
  f("arrowBounceSeconds", _arrowBounceSeconds);
}

// The resting height is read before any bounce moves the arrow. Stop leaves the arrow wherever the
// bounce had brought it, so reading this in Play would let it drift from one hint to the next.
void CentreZoomDemonstration::OnCreated() { _mouseArrowY = _mouseArrow->Area().AnchoredPosition().Y; }

void CentreZoomDemonstration::Play(MapZoomHintDirection direction, MapZoomHintInput input, LocString text) {
  const bool pinches = input == MapZoomHintInput::Pinch;
  Object().SetActive(true);
  _hand->Object().SetActive(pinches);
  _mouse->SetActive(!pinches);
  _mouseArrow->Object().SetActive(!pinches);
  _spreads = direction == MapZoomHintDirection::In;
  _startedAt = Time::Now(Clock::Unscaled);
  if (!pinches) TurnWheel(direction == MapZoomHintDirection::In);
  // Shows the first hand frame now rather than the sprite left from the last play. It needs
  // _spreads and _startedAt, so it comes after them.
  OnFrame();
  _bubble->Show(std::move(text));
}

void CentreZoomDemonstration::OnFrame() {
  const auto& frames = _spreads ? _pinchOutFrames : _pinchInFrames;
  // The check for empty frames also prevents a modulo by zero below.
  if (!_hand->Running() || frames.empty()) return;
  // The index comes from elapsed time, not from a count of calls, so the speed doesn't depend on
  // the frame rate. At 25 frames per second, 0.5 s gives 12, and with 10 sprites that wraps to
  // sprite 2.
  _hand->Show(frames[size_t((Time::Now(Clock::Unscaled) - _startedAt) * _handFramesPerSecond) % frames.size()]);
}

void CentreZoomDemonstration::TurnWheel(bool forward) {
  const float from = forward ? _mouseWheelBottom : _mouseWheelTop, to = forward ? _mouseWheelTop : _mouseWheelBottom;
  const auto setAlpha = [this](float alpha) { _mouseWheel->SetTint({1, 1, 1, alpha}); };
  // One round rolls the wheel mark for 65% of the time and fades it for 35%: 0.52 s and 0.28 s of
  // the default 0.8 s. The round ends at alpha 0, so the first step must make the mark opaque
  // again.
  Sequence(this)
      .Call([setAlpha] { setAlpha(1); })
      .Append(MoveUpOrDown(this, _mouseWheel->Area(), from, to, 0.65 * _mouseWheelSeconds))
      .Append(Tweens::Value(this, 1.f, 0.f, 0.35 * _mouseWheelSeconds, setAlpha))
      .Repeat();

  // The sign decides which way the arrow moves first. With a bounce of 7, forward goes from 7
  // below the resting height to 7 above it, and backward starts at the top.
  const float bounce = forward ? _arrowBounce : -_arrowBounce;
  _mouseArrow->Show(forward ? _arrowUp : _arrowDown);
  MoveUpOrDown(this, _mouseArrow->Area(), _mouseArrowY - bounce, _mouseArrowY + bounce, _arrowBounceSeconds)
      .Ease(Ease::InOutSine)
      .Yoyo();
}

void SliderZoomDemonstration::Describe(Fields& f) {
  ZoomDemonstration::Describe(f);
  f("target", _target, Fill::Required);
  f("targetIcon", _targetIcon, Fill::Required);
  f("mapIcon", _mapIcon);
  f("regionsIcon", _regionsIcon);
  f("targetBeyondSliderEnd", _targetBeyondSliderEnd);
  f("targetPulseScale", _targetPulseScale);
  f("targetPulseSeconds", _targetPulseSeconds);
  f("ghost", _ghost, Fill::Required);
  f("ghostAlpha", _ghostAlpha);
  f("ghostSeconds", _ghostSeconds);
  f("sliderBubbleX", _sliderBubbleX);
  f("sliderBubbleBeyondSliderEnd", _sliderBubbleBeyondSliderEnd);
}

void SliderZoomDemonstration::Play(MapZoomHintDirection direction, Ref<UiRect> slider, LocString text) {
  constexpr float UsualHalfHeight = 250;
  const bool goesUp = direction == MapZoomHintDirection::In;
  // Gives a signed height measured from the slider's centre, hence the half height. For a slider
  // 400 high and `by` 100 it is 300 when going up and -300 when going down. With no slider, 250
  // replaces the half height.
  const auto beyondTheEnd = [&](float by) {
    return (goesUp ? 1.f : -1.f) * ((slider ? slider->Size().Y / 2 : UsualHalfHeight) + by);
  };
  Object().SetActive(true);
  // Moves this object to the slider's centre, which the heights from beyondTheEnd count from.
  // Without a slider the object stays where it is.
  if (slider) Tf().SetPosition(slider->ToWorld({slider->LocalRect().Center().X, slider->LocalRect().Center().Y, 0}));

  _target->SetAnchoredPosition({0, beyondTheEnd(_targetBeyondSliderEnd)});
  _targetIcon->Show(goesUp ? _mapIcon : _regionsIcon);
  const auto pulse = [this](float scale) { _target->SetLocalScale(Vec3::One * scale); };
  Tweens::Value(this, 1.f, _targetPulseScale, _targetPulseSeconds, pulse).Ease(Ease::InOutSine).Yoyo();

  UiRect& ghost = *_ghost->Find<UiRect>();
  const float start = beyondTheEnd(0);
  const auto setAlpha = [this](float alpha) { _ghost->SetAlpha(alpha); };
  setAlpha(0);
  // The shares 0.15, 0.55 and 0.3 add up to one round of _ghostSeconds. The first step returns the
  // ghost to the slider's end: MoveUpOrDown placed it there once while the sequence was built, but
  // later rounds would otherwise fade in at the target.
  Sequence(this)
      .Call([&ghost, start] {
        ghost.SetAnchoredPosition({0, start});
      })
      .Append(Tweens::Value(this, 0.f, _ghostAlpha, 0.15 * _ghostSeconds, setAlpha))
      .Append(MoveUpOrDown(this, ghost, start, beyondTheEnd(_targetBeyondSliderEnd), 0.55 * _ghostSeconds)
                  .Ease(Ease::InOutSine))
      .Append(Tweens::Value(this, _ghostAlpha, 0.f, 0.3 * _ghostSeconds, setAlpha))
      .Repeat();

  _bubble->Find<UiRect>()->SetAnchoredPosition({_sliderBubbleX, beyondTheEnd(_sliderBubbleBeyondSliderEnd)});
  _bubble->Show(std::move(text));
}
