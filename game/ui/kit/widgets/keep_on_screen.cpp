#include "game/ui/kit/widgets/keep_on_screen.hpp"

#include "engine/camera/screen.hpp"
#include "engine/ui/ui_rect.hpp"

void KeepOnScreen(UiRect& control) {
  const Rect shown = control.ScreenRect();
  const Vec2 room = Screen::Size();
  Vec2 shift;
  for (Axis axis : {Axis::X, Axis::Y})
    On(axis, shift) = std::max(std::min(0.f, On(axis, room) - On(axis, shown.Max)), -On(axis, shown.Min));
  if (shift == Vec2{}) return;
  const auto& spot = static_cast<const UiRect&>(*control.Parent());
  const auto from = spot.ScreenToLocal(shown.Min), to = spot.ScreenToLocal(shown.Min + shift);
  if (from && to) control.SetAnchoredPosition(control.AnchoredPosition() + *to - *from);
}
