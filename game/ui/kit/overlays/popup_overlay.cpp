#include "game/ui/kit/overlays/popup_overlay.hpp"

#include "engine/data/types.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/popup.hpp"

REGISTER_TYPE(PopupOverlay);

void PopupOverlay::Describe(Fields& f) {
  f("error", _error, Fill::Required);
  f("warning", _warning, Fill::Required);
  f("levelUp", _levelUp, Fill::Required);
}

void PopupOverlay::OnCreated() { Facade::Popup = this; }

void PopupOverlay::ShowWarning(LocString message) { _warning->Show(std::move(message)).Detach(); }
void PopupOverlay::ShowError(LocString message) { _error->Show(std::move(message)).Detach(); }
void PopupOverlay::LevelUp(LocString message) { _levelUp->Show(std::move(message)).Detach(); }
