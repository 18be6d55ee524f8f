/*
 * Dragging never moves the zone directly. Each step computes a rectangle from the one at the start
 * of the drag and saves it as offsets from the design, and the change of the save makes Apply
 * place the zone. Body and corners share the same drag state, so one pointer at a time controls
 * them all.
 */
#include "game/ui/windows/hud/controls/layout/ui_move_stick_zone_setting.hpp"

#include "engine/data/types.hpp"
#include "game/ui/kit/vector_extensions.hpp"
#include "game/ui/windows/hud/controls/layout/control_layout.hpp"

REGISTER_TYPE(UIMoveStickZoneSetting);
REGISTER_TYPE(UIMoveStickZoneCorner);

namespace {
MobileUIArea& SavedZone() { return ControlLayout::Saved().MoveStickZone; }

// Unlike std::clamp it allows low > high, as happens for a zone that is larger than the screen.
float Within(float value, float low, float high) { return value < low ? low : value > high ? high : value; }
}  // namespace

// The designed offsets must be read before the first Apply, which overwrites them in the
// rectangle. Read later, they would already contain the saved difference, and it would be added
// twice.
void UIMoveStickZoneSetting::OnCreated() {
  _defaultOffsetMin = Area().OffsetMin();
  _defaultOffsetMax = Area().OffsetMax();
  auto apply = [this](auto&&...) { Apply(); };
  SavedZone().OffsetMin.ValueChanged.Add(this, apply);
  SavedZone().OffsetMax.ValueChanged.Add(this, apply);
}

void UIMoveStickZoneSetting::Apply() {
  Area().SetOffsets(_defaultOffsetMin + ToV2(SavedZone().OffsetMin), _defaultOffsetMax + ToV2(SavedZone().OffsetMax));
}

Rect UIMoveStickZoneSetting::GetZoneRect() const {
  const Vec2 room = Parent().Size();
  return {room * Area().AnchorMin() + Area().OffsetMin(), room * Area().AnchorMax() + Area().OffsetMax()};
}

// The inverse of GetZoneRect and Apply, rounded to whole numbers: with an anchor at 0 and a
// designed offset of 100, a zone that starts at 150 is saved as 50.
void UIMoveStickZoneSetting::Save(const Rect& zone) {
  const Vec2 room = Parent().Size();
  SavedZone().OffsetMin = ToV2Int(zone.Min - room * Area().AnchorMin() - _defaultOffsetMin);
  SavedZone().OffsetMax = ToV2Int(zone.Max - room * Area().AnchorMax() - _defaultOffsetMax);
}

Vec2 UIMoveStickZoneSetting::ToParentPoint(Vec2 screen, const Camera* camera) const {
  return Parent().ScreenToLocal(screen, camera).value_or(Vec2());
}

Vec2 UIMoveStickZoneSetting::DraggedBy(const PointerEvent& event) const {
  return ToParentPoint(event.Position, event.PressCamera.Get()) - _dragStartPointer;
}

void UIMoveStickZoneSetting::OnDragBegin(PointerEvent& event) {
  if (_dragging) return;
  _dragging = event.Id;
  _dragStartRect = GetZoneRect();
  _dragStartPointer = ToParentPoint(event.PressPosition, event.PressCamera.Get());
  DragStarted.Raise(*this);
}

void UIMoveStickZoneSetting::OnDrag(PointerEvent& event) {
  if (_dragging != event.Id) return;
  const Vec2 size = _dragStartRect.Size(), spare = Parent().Size() - size;
  // Starting from the first rectangle, not the current one, keeps rounding and limits from adding
  // up during a drag.
  const Vec2 wanted = _dragStartRect.Min + DraggedBy(event);
  const Vec2 min{Within(wanted.X, 0, spare.X), Within(wanted.Y, 0, spare.Y)};
  Save({min, min + size});
}

void UIMoveStickZoneSetting::OnDragEnd(PointerEvent& event) {
  if (_dragging != event.Id) return;
  _dragging.reset();
  DragEnded.Raise(*this);
}

void UIMoveStickZoneSetting::DragCorner(const PointerEvent& event, Vec2 corner) {
  if (_dragging != event.Id) return;
  const Vec2 by = DraggedBy(event), room = Parent().Size();
  Rect zone = _dragStartRect;
  for (float Vec2::*axis : {&Vec2::X, &Vec2::Y}) {
    float &low = zone.Min.*axis, &high = zone.Max.*axis;
    // Each axis moves one edge, so corner (0, 1) moves the left and upper ones. The opposite edge
    // stays and limits the size: in a zone from 100 to 600 with a minimum of 300, pulling the left
    // edge by 400 stops it at 300.
    if (corner.*axis < 0.5f)
      low = Within(low + by.*axis, 0, high - _minSize.*axis);
    else
      high = Within(high + by.*axis, low + _minSize.*axis, room.*axis);
  }
  Save(zone);
}
