#include "game/ui/windows/hud/hints/keeps_above_controls.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_rect.hpp"
#include "game/ui/windows/hud/controls/layout/control_layout.hpp"
#include "game/ui/windows/hud/controls/layout/ui_control.hpp"
#include "game/ui/windows/hud/ui_hud.hpp"

REGISTER_TYPE(KeepsAboveControls);

void KeepsAboveControls::OnCreated() {
  _usualPlace = Find<UiRect>()->AnchoredPosition();
  InputDeviceChangeHandler::OnCreated();
  ControlLayout::Saved().Changed.Add(this, [this] { _isDue = true; });
}

void KeepsAboveControls::OnLateFrame() {
  if (!std::exchange(_isDue, false)) return;
  UiRect& list = *Find<UiRect>();
  list.SetAnchoredPosition(_usualPlace);
  list.SetAnchoredPosition(_usualPlace + Vec2{0, Lift()});
}

float KeepsAboveControls::Lift() const {
  constexpr float Margin = 18, Most = 178;  // its soft edge; up to the buttons in the corner
  UiCanvas::FlushAll();
  const Rect list = Find<UiRect>()->ScreenRect();
  const float scale = FindAbove<UiCanvas>()->ScaleFactor();
  float lift = 0;
  for (auto control : FindAbove<UIHud>()->FindAllBelow<UIControl>()) {
    const Rect taken = control->Find<UiRect>()->ScreenRect();
    const bool isBelow = taken.Center().Y < list.Center().Y;
    if (isBelow && taken.Min.X < list.Max.X && taken.Max.X > list.Min.X)
      lift = std::max(lift, (taken.Max.Y - list.Min.Y) / scale - Margin);
  }
  return std::min(lift, Most);
}
