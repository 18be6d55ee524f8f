#include "game/ui/kit/overlays/popup_overlay.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/ui_rect.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/popup.hpp"
#include "game/ui/kit/windows/window_manager.hpp"

REGISTER_TYPE(PopupOverlay);

static constexpr float Edge = 494;  // from the middle of the screen: on the frame of the tallest window, not its title

void PopupOverlay::Describe(Fields& f) {
  f("error", _error, Fill::Required);
  f("warning", _warning, Fill::Required);
  f("levelUp", _levelUp, Fill::Required);
}

void PopupOverlay::OnCreated() {
  Facade::Popup = this;
  KeepClearOfWindows(*_warning, Edge);
  KeepClearOfWindows(*_error, -Edge);
  WindowManager::ActiveWindows.Changed.Add(this, [this](const WindowStack& windows) { _levelUp->Hold(windows.Any()); });
}

void PopupOverlay::KeepClearOfWindows(Popup& notice, float height) {
  auto& place = *notice.Find<UiRect>();
  WindowManager::ActiveWindows.Changed.Add(
      this, [&place, height, usual = place.AnchoredPosition()](const WindowStack& windows) {
        place.SetAnchoredPosition(windows.Any() ? Vec2{0, height} : usual);
      });
}

void PopupOverlay::ShowWarning(LocString message) { _warning->Show(std::move(message)).Detach(); }
void PopupOverlay::ShowError(LocString message) { _error->Show(std::move(message)).Detach(); }
void PopupOverlay::LevelUp(LocString message) { _levelUp->Show(std::move(message)).Detach(); }
