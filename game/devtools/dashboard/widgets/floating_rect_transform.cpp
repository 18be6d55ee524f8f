/*
 * Turns the pointer's position into a share of the parent's size and puts both anchors there.
 * Dragging and enabling both go through Place, which applies the limits.
 */
#include "game/devtools/dashboard/widgets/floating_rect_transform.hpp"

#include "engine/camera/camera.hpp"

REGISTER_TYPE(FloatingRectTransform);

void FloatingRectTransform::Place(Vec2 share) {
  const Vec2 room = Above().Size(), half = Area().Size() * 0.5f;
  for (Axis axis : {Axis::X, Axis::Y}) {
    // A widget of 100 in a parent of 400 has an edge of 0.125 and stays within 0.125 and 0.875.
    // One larger than its parent gets 0.5, which centres it and keeps the bounds of clamp in
    // order.
    const float edge = On(axis, room) > 0 ? std::min(On(axis, half) / On(axis, room), 0.5f) : 0;
    On(axis, share) = std::clamp(On(axis, share), edge, 1 - edge);
  }
  Area().SetAnchors(share, share);
  Area().SetAnchoredPosition({});
}

void FloatingRectTransform::OnPointerDown(PointerEvent& event) {
  if (auto point = Area().ScreenToLocal(event.Position, event.PressCamera.Get()))
    _grip = *point - Area().LocalRect().Center();
}

void FloatingRectTransform::OnPointerClick(PointerEvent&) {
  // A click at the end of a drag is ignored only while _isDragged is still set, so it has to
  // arrive before OnDragEnd.
  if (!_isDragged) Clicked.Raise();
}

void FloatingRectTransform::OnDrag(PointerEvent& event) {
  const Rect room = Above().LocalRect();
  // Subtracting the grip keeps the widget from jumping its middle to the finger. In a room from
  // -200 to 200, a finger at 60 with a grip of 10 gives 0.625.
  if (auto point = Above().ScreenToLocal(event.Position, event.PressCamera.Get()))
    Place((*point - _grip - room.Min) / (room.Max - room.Min));
}

void FloatingRectTransform::OnDragEnd(PointerEvent&) {
  _isDragged = false;
  DragEnd.Raise();
}
