#include "game/ui/kit/overlays/busy_overlay.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/scene_object.hpp"
#include "game/ui/kit/animation/fade_animation.hpp"
#include "game/ui/kit/windows/window_base.hpp"
#include "game/ui/kit/windows/window_manager.hpp"

REGISTER_TYPE(BusyOverlay);

void BusyOverlay::Describe(Fields& f) { f("fade", _fade, Fill::Self); }

void BusyOverlay::OnCreated() {
  Current = this;
  Object().SetActive(false);
  Activator.StateChanged.Add(this, &BusyOverlay::Show);
  WindowManager::ActiveWindows.Changed.Add(this, [this](const WindowStack&) {
    if (_blocked || Activator.IsActive()) BlockWindow(Activator.IsActive());
  });
}

// The overlay stops only pointers, so the topmost window is blocked too, against keys and gamepads.
void BusyOverlay::BlockWindow(bool held) {
  if (_blocked) _blocked->InteractionsBlocker().TryDeactivate(this);
  _blocked = held ? WindowManager::ActiveWindows.Topmost() : nullptr;
  if (_blocked) _blocked->InteractionsBlocker().Activate(this);
}

Task<> BusyOverlay::Show(bool held) {
  BlockWindow(held);
  if (held) {
    Object().SetActive(true);
    co_await _fade->Enter();
    co_return;
  }
  co_await _fade->Exit();
  if (Alive() && !Activator.IsActive()) Object().SetActive(false);
}
