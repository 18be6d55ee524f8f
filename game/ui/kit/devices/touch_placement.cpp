#include "game/ui/kit/devices/touch_placement.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/ui_rect.hpp"

REGISTER_TYPE(TouchPlacement);

void TouchPlacement::Describe(Fields& f) {
  f("size", _size);
  f("shift", _shift);
}

void TouchPlacement::OnCreated() {
  const UiRect& area = *Find<UiRect>();
  _usualSize = area.SizeDelta();
  _usualPosition = area.AnchoredPosition();
  InputDeviceChangeHandler::OnCreated();
}

void TouchPlacement::Place(Vec2 size, Vec2 shift) {
  UiRect& area = *Find<UiRect>();
  area.SetSizeDelta(size);
  area.SetAnchoredPosition(_usualPosition + shift);
}
