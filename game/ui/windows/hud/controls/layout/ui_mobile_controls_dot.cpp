/*
 * Shows the dot while the saved flag is false, and checks again whenever that flag changes, so the
 * dot needn't be enabled anew to disappear.
 */
#include "game/ui/windows/hud/controls/layout/ui_mobile_controls_dot.hpp"

#include "engine/data/types.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(UIMobileControlsDot);

static ObservableProperty<bool>& Opened() {
  return Facade::Storage->SharedStorage->Settings.MobileControlsEditorOpened;
}

void UIMobileControlsDot::OnCreated() {
  Opened().ValueChanged.Add(this, [this](auto&&...) { Show(); });
}

void UIMobileControlsDot::Show() { _dot->SetActive(!Opened().Value()); }
