#include "game/ui/windows/hud/controls/ui_controls_canvas.hpp"

#include "engine/camera/screen.hpp"
#include "engine/data/types.hpp"
#include "engine/ui/ui_rect.hpp"
#include "engine/ui/ui_scaler.hpp"
#include "game/ui/kit/overlays/hud_place.hpp"
#include "game/ui/windows/hud/controls/layout/control_layout.hpp"

REGISTER_TYPE(UIControlsCanvas);

void UIControlsCanvas::Describe(Fields& f) { f("content", _content, Fill::Required); }

void UIControlsCanvas::OnCreated() {
  _canvasScaler = FindAbove<UiScaler>();
  ControlLayout::Saved().Scale.ValueChanged.Add(this, [this](auto&&...) { ApplyScale(); });
}

void UIControlsCanvas::MatchScreen() {
  const Vec2 screen = Screen::Size();
  if (screen.Y < 1 || std::exchange(_screen, screen) == screen) return;
  _canvasScaler->Match = HudPlace::MatchFor(screen);
}

// The content shrinks by what it is magnified: it still covers its parent, and the controls stay in their corners.
void UIControlsCanvas::ApplyScale() {
  const float scale = ControlLayout::Saved().Scale;
  _content->SetLocalScale(Vec3::One * scale);
  if (scale <= 0) return;
  const float half = 0.5f / scale;
  _content->SetAnchors({0.5f - half, 0.5f - half}, {0.5f + half, 0.5f + half});
}
