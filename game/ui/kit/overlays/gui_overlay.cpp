#include "game/ui/kit/overlays/gui_overlay.hpp"

#include "engine/data/types.hpp"
#include "engine/input/input.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/widgets/click_fx.hpp"

REGISTER_TYPE(GuiOverlay);

void GuiOverlay::OnCreated() {
  Facade::GuiOverlay = this;
  Object().SetActive(false);
  Activator.StateChanged.Add(this, [this](bool active) { Object().SetActive(active); });
  _button->Clicked.Add(this, &GuiOverlay::Dismiss);
}

void GuiOverlay::OnFrame() {
  if (!Input::PressedThisUpdate(PadControl::Select) && !Input::PressedThisUpdate(Key::Escape)) return;
  ClickFx::PlayDefault();
  Dismiss();
}

void GuiOverlay::Show(SourceKey key, Callback<void()> dismissed) {
  TryHide(key);
  Activator.Activate(key);
  _actions[key] = std::move(dismissed);
}

void GuiOverlay::TryHide(SourceKey key) {
  Activator.TryDeactivate(key);
  _actions.Remove(key);
}

void GuiOverlay::Dismiss() {
  const auto registered = _actions;
  for (auto& [key, action] : registered) {
    TryHide(key);
    Guarded(this, action);
  }
}
