#include "engine/ui/widgets/ui_scroll_bar.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_scroll.hpp"

REGISTER_TYPE(UiScrollBar);

void UiScrollBar::Describe(Fields& f) {
  f("scroll", _scroll, Fill::Parent);
  f("track", _track, Fill::Required);
  f("thumb", _thumb, Fill::Required);
  f("leastThumb", _leastThumb);
}

void UiScrollBar::OnCreated() {
  _track->Object().SetActive(false);  // until the view has been laid out
  _scroll->Moved.Add(this, [this](Vec2) { Show(); });
}

float UiScrollBar::Travel() const { return _track->Length(Axis::Y) - _thumb->Length(Axis::Y); }

void UiScrollBar::Show() {
  const float hidden = _scroll->Overflow().Y, seen = _scroll->Viewport().Length(Axis::Y);
  const bool hasMore = hidden > 1 && seen > 0;
  _track->Object().SetActive(hasMore);
  if (!hasMore) return;
  const float track = _track->Length(Axis::Y);
  const float thumb = std::min(std::max(std::round(track * seen / (seen + hidden)), _leastThumb), track);
  _thumb->Place(Axis::Y, (track - thumb) * (1 - Clamp01(_scroll->Position().Y)), thumb);
}

void UiScrollBar::OnDragBegin(PointerEvent&) { _start = _scroll->Position().Y; }

void UiScrollBar::OnDrag(PointerEvent& event) {
  const auto from = _track->ScreenToLocal(event.PressPosition, event.PressCamera.Get());
  const auto to = _track->ScreenToLocal(event.Position, event.PressCamera.Get());
  if (from && to && Travel() > 0) _scroll->SetPosition(Axis::Y, Clamp01(_start + (to->Y - from->Y) / Travel()));
}
