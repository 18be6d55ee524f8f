/*
 * Turns pointer events into control values: a button sends 1 and 0, a stick a vector no longer
 * than 1.
 */
#include "engine/ui/widgets/on_screen_controls.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/ui_rect.hpp"

REGISTER_TYPE(OnScreenButton);
REGISTER_TYPE(OnScreenTap);
REGISTER_TYPE(OnScreenStick);

void OnScreenButton::OnPointerDown(PointerEvent& event) {
  // The first pointer holds the button; others are ignored, and so are their releases.
  if (_pointer) return;
  _pointer = event.Id;
  Send(1);
}

void OnScreenButton::OnPointerUp(PointerEvent& event) {
  if (_pointer != event.Id) return;
  _pointer.reset();
  Send(0);
}

void OnScreenButton::OnDisabled() {
  _pointer.reset();
  OnScreenControl::OnDisabled();
}

void OnScreenStick::Describe(Fields& f) {
  OnScreenControl::Describe(f);
  f("range", _range);
  f("knob", _knob);
}

void OnScreenStick::OnDrag(PointerEvent& event) {
  event.ClickEligible = false;
  const UiRect& area = *Find<UiRect>();
  const auto from = area.ScreenToLocal(event.PressPosition, event.PressCamera.Get());
  const auto to = area.ScreenToLocal(event.Position, event.PressCamera.Get());
  // With a range of 50, a drag of 25 to the right sends (0.5, 0) and puts the knob at 25.
  if (from && to) Push(ClampLength((*to - *from) / _range, 1));
}

void OnScreenStick::OnDisabled() {
  // Centres the knob too, which would otherwise stay pushed.
  Push({});
  OnScreenControl::OnDisabled();
}

void OnScreenStick::Push(Vec2 value) {
  Send(value);
  if (_knob) _knob->SetAnchoredPosition(value * _range);
}
