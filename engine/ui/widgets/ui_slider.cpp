/*
 * Turns presses, drags and directional moves into a number within a range, and shows it through
 * the anchors of the fill and the handle. Pointer input becomes a share of the track in OnTrack,
 * then a value in Follow, and ends in Set, which rounds, clamps, redraws and raises Changed. A
 * press leaves _grip and _mayScroll behind for the drag or release that follows it.
 */
#include "engine/ui/widgets/ui_slider.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_scroll.hpp"

REGISTER_TYPE(UiSlider);

void UiSlider::Describe(Fields& f) {
  UiSelectable::Describe(f);
  f("value", _value);
  f("min", _min);
  f("max", _max);
  f("wholeSteps", _wholeSteps);
  f("isVertical", _isVertical);
  f("fill", _fill);
  f("handle", _handle);
}

float UiSlider::Share() const { return InverseLerp(_min, _max, _value); }

void UiSlider::Set(float value, bool tell) {
  // Rounding comes before the clamp, so an end that isn't whole can still be reached: in 0 to 2.5,
  // 2.7 becomes 3 and then 2.5.
  if (_wholeSteps) value = std::nearbyint(value);
  // NaN would pass through the clamp, so it becomes _min. Sorting the ends lets a range run
  // backwards, such as 10 to 0.
  value = std::clamp(std::isnan(value) ? _min : value, std::min(_min, _max), std::max(_min, _max));
  if (value == _value) return;
  _value = value;
  Show();
  if (tell) Changed.Raise(value);
}

void UiSlider::SetRange(float min, float max) {
  _min = min;
  _max = max;
  Set(_value, true);
  // Set returns early if the value still fits, yet its share has changed: 5 is at 0.5 in 0 to 10,
  // but at 0.25 in 0 to 20.
  Show();
}

void UiSlider::SetWholeSteps(bool whole) {
  _wholeSteps = whole;
  Set(_value, true);
}

void UiSlider::Show() {
  const float share = Share();
  auto move = [&](const Ref<UiRect>& part, bool isFill) {
    if (!part) return;
    Vec2 min = part->AnchorMin(), max = part->AnchorMax();
    On(AxisOf(), max) = share;
    On(AxisOf(), min) = isFill ? 0 : share;
    part->SetAnchors(min, max);
  };
  move(_fill, true);
  move(_handle, false);
}

void UiSlider::OnEnabled() {
  UiSelectable::OnEnabled();
  Show();
}

// The track is the parent of the handle, or of the fill if there is no handle.
std::optional<Vec2> UiSlider::OnTrack(const PointerEvent& event) const {
  UiRect* track = _handle ? As<UiRect>(_handle->Parent()) : _fill ? As<UiRect>(_fill->Parent()) : &Area();
  if (!track) track = &Area();
  auto point = track->ScreenToLocal(event.Position, event.PressCamera.Get());
  if (!point || track->Length(AxisOf()) <= 0) return std::nullopt;
  return (*point - track->LocalRect().Min) / track->Size();
}

void UiSlider::OnPointerDown(PointerEvent& event) {
  UiSelectable::OnPointerDown(event);
  if (event.Button != PointerButton::Left || !Interactable()) return;
  auto at = OnTrack(event);
  if (!at) return;
  const bool onHandle = _handle && event.Over && event.Over->Tf().IsUnder(*_handle);
  // With the handle at 0.5, a press at 0.53 keeps 0.03, which Follow subtracts, so a drag to 0.73
  // gives 0.7.
  _grip = onHandle ? On(AxisOf(), *at) - Share() : 0;  // so that the handle doesn't jump to the pointer
  _mayScroll = event.Id >= 0 && FindAbove<UiScroll>();
  if (!onHandle && !_mayScroll) Follow(event);
}

void UiSlider::Follow(const PointerEvent& event) {
  if (auto at = OnTrack(event)) Set(LerpUnclamped(_min, _max, Clamp01(On(AxisOf(), *at) - _grip)), true);
}

void UiSlider::OnPointerUp(PointerEvent& event) {
  UiSelectable::OnPointerUp(event);
  if (event.Button != PointerButton::Left || !Interactable()) return;
  if (std::exchange(_mayScroll, false) && event.ClickEligible) Follow(event);
  Released.Raise();
}

void UiSlider::OnDragPotential(PointerEvent& event) { event.UsesThreshold = _mayScroll; }

void UiSlider::OnDragBegin(PointerEvent& event) {
  if (!std::exchange(_mayScroll, false)) return;
  const Vec2 way = event.Position - event.PressPosition;
  const Axis across = _isVertical ? Axis::X : Axis::Y;
  const auto page = FindAbove<UiScroll>();
  // A tie stays with the slider. On a horizontal one, a way of (6, 10) scrolls the page and (10,
  // 10) moves the value.
  if (!page || std::abs(On(across, way)) <= std::abs(On(AxisOf(), way))) return;
  // The base's OnPointerUp ends the press without raising Released. The page is told of the drag
  // directly, since this event came to the slider.
  UiSelectable::OnPointerUp(event);
  event.ClickEligible = false;
  event.Pressed = nullptr;
  event.Dragged = &page->Object();
  page->OnDragBegin(event);
}

void UiSlider::OnDrag(PointerEvent& event) {
  if (event.Button == PointerButton::Left && Interactable()) Follow(event);
}

void UiSlider::OnMove(MoveDirection direction) {
  const bool along = (direction == MoveDirection::Up || direction == MoveDirection::Down) == _isVertical;
  if (!along || !Interactable()) {
    UiSelectable::OnMove(direction);
    return;
  }
  const bool more = direction == MoveDirection::Right || direction == MoveDirection::Up;
  // The step has the sign of the range, so Right and Up lead towards _max even if it is the
  // smaller end.
  const float step = _wholeSteps ? Sign(_max - _min) : (_max - _min) * 0.1f;
  SetValue(_value + (more ? step : -step));
}
