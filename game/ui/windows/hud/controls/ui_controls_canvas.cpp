#include "game/ui/windows/hud/controls/ui_controls_canvas.hpp"

#include "engine/camera/screen.hpp"
#include "engine/data/types.hpp"
#include "engine/ui/ui_rect.hpp"
#include "engine/ui/ui_scaler.hpp"
#include "game/ui/windows/hud/controls/layout/control_layout.hpp"

REGISTER_TYPE(UIControlsCanvas);

static constexpr float WideScreen = 5.f / 3;  // beyond it the height is what there is least of

float UIControlsCanvas::MatchFor(Vec2 screen) { return screen.X / screen.Y > WideScreen ? 1 : 0; }

void UIControlsCanvas::Describe(Fields& f) { f("content", _content, Fill::Required); }

void UIControlsCanvas::OnCreated() {
  _canvasScaler = FindAbove<UiScaler>();
  ControlLayout::Saved().Scale.ValueChanged.Add(this, [this](auto&&...) { ApplyScale(); });
}

void UIControlsCanvas::MatchScreen() {
  const Vec2 screen = Screen::Size();
  if (screen.Y < 1 || std::exchange(_screen, screen) == screen) return;
  _canvasScaler->Match = MatchFor(screen);
}

// The content shrinks by what it is magnified: it still covers its parent, and the controls stay in their corners.
void UIControlsCanvas::ApplyScale() {
  const float scale = ControlLayout::Saved().Scale;
  _content->SetLocalScale(Vec3::One * scale);
  if (scale <= 0) return;
  const float half = 0.5f / scale;
  _content->SetAnchors({0.5f - half, 0.5f - half}, {0.5f + half, 0.5f + half});
}
