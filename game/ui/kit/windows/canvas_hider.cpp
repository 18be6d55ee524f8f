/*
 * Open windows activate Hider, and its state switches the canvas. The component passes itself as
 * the key, so it withdraws only its own request.
 */
#include "game/ui/kit/windows/canvas_hider.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "game/ui/kit/windows/window_manager.hpp"

REGISTER_TYPE(CanvasHider);

void CanvasHider::OnCreated() {
  Hider.StateChanged.Add(this, [this](bool hidden) { Find<UiCanvas>()->SetEnabled(!hidden); });
  WindowManager::ActiveWindows.Changed.Add(this, &CanvasHider::UpdateUI);
}

void CanvasHider::UpdateUI(const WindowStack& windows) {
  if (windows.Any())
    Hider.Activate(this);
  else
    Hider.TryDeactivate(this);
}
