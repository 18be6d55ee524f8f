/*
 * Gives the scaler above this object a match computed from the screen size.
 */
#include "game/ui/windows/hud/controls/ui_controls_canvas.hpp"

#include "engine/camera/screen.hpp"
#include "engine/data/types.hpp"
#include "engine/ui/ui_scaler.hpp"
#include "game/ui/kit/overlays/hud_place.hpp"

REGISTER_TYPE(UIControlsCanvas);

void UIControlsCanvas::OnCreated() { _canvasScaler = FindAbove<UiScaler>(); }

void UIControlsCanvas::MatchScreen() {
  const Vec2 screen = Screen::Size();
  // A height below 1 isn't stored, and an unchanged size does nothing.
  if (screen.Y < 1 || std::exchange(_screen, screen) == screen) return;
  _canvasScaler->Match = HudPlace::MatchFor(screen);
}
