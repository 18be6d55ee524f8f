/*
 * Places a thumb on a vertical track and turns presses and drags into values. Show and Follow both
 * move the thumb through Place, but only Follow reports a change, so a listener can call Show
 * without a loop. A press sets _grip, which later drags use to keep the held point under the
 * pointer.
 */
#include "game/devtools/console/log_list/custom_scroll_bar.hpp"

REGISTER_TYPE(CustomScrollBar);

void CustomScrollBar::Describe(Fields& f) {
  f("track", _track, Fill::Required);
  f("thumb", _thumb, Fill::Required);
  f("leastThumb", _leastThumb);
}

void CustomScrollBar::Show(float value, float size) {
  _value = Clamp01(value);
  _size = Clamp01(size);
  Place();
}

void CustomScrollBar::Place() {
  // On a track of 200, size 0.1 gives 20, raised to a _leastThumb of 40; value 0.5 then puts the
  // thumb at 80.
  const float track = _track->Length(Axis::Y), thumb = std::min(std::max(track * _size, _leastThumb), track);
  _thumb->Place(Axis::Y, (track - thumb) * _value, thumb);
}

std::optional<float> CustomScrollBar::Below(const PointerEvent& event) const {
  const auto at = _track->ScreenToLocal(event.Position, event.PressCamera.Get());
  if (!at) return std::nullopt;
  return _track->LocalRect().Max.Y - at->Y;
}

// A press outside of the thumb moves the thumb's middle there.
void CustomScrollBar::OnPointerDown(PointerEvent& event) {
  const auto below = Below(event);
  if (!below) return;
  const float length = _thumb->Length(Axis::Y), from = (_track->Length(Axis::Y) - length) * _value;
  _grip = *below - from;
  if (_grip >= 0 && _grip <= length) return;
  _grip = length / 2;
  Follow(event);
}

void CustomScrollBar::Follow(const PointerEvent& event) {
  const auto below = Below(event);
  const float way = _track->Length(Axis::Y) - _thumb->Length(Axis::Y);
  // A thumb as long as the track has no way to go, and the division below needs one.
  if (!below || way <= 0) return;
  const float value = Clamp01((*below - _grip) / way);
  if (std::exchange(_value, value) == value) return;
  Place();
  Changed.Raise(value);
}
