#include "game/ui/windows/quick_menu/quick_menu_camera.hpp"

#include "engine/camera/virtual_camera.hpp"
#include "engine/data/types.hpp"
#include "engine/ui/ui_rect.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/animation/move_animation.hpp"
#include "game/ui/windows/quick_menu/window_quick_menu.hpp"

REGISTER_TYPE(QuickMenuCamera);

void QuickMenuCamera::Describe(Fields& f) {
  f("window", _window, Fill::Parent);
  f("camera", _camera, Fill::Self);
  f("panel", _panel, Fill::Required);
  f("rotation", _rotation);
}

void QuickMenuCamera::OnCreated() {
  _window->Closing.Add(this, [this](WindowBase&) { _camera->SetEnabled(false); });
  _camera->SetEnabled(Facade::Player && !Facade::InDungeon());
  if (!_camera->Enabled()) return;
  _camera->Track = &Facade::Player->Tf();
  Tf().SetRotation(Quat::Euler(_rotation));
  Frame();
}

void QuickMenuCamera::OnLateFrame() {
  if (_camera->Enabled()) Frame();
}

void QuickMenuCamera::Frame() { _camera->ScreenPosition = {0.5f * PanelRightEdge(), 0}; }

float QuickMenuCamera::PanelRightEdge() const {
  const UiRect &panel = *_panel->Find<UiRect>(), &window = *_window->Find<UiRect>();
  const float edge = panel.In(window).Max.X - (panel.AnchoredPosition().X - _panel->RestPosition().X);
  return InverseLerp(window.LocalRect().Min.X, window.LocalRect().Max.X, edge);
}
