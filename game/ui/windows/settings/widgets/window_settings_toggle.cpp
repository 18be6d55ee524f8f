#include "game/ui/windows/settings/widgets/window_settings_toggle.hpp"

#include "engine/core/wait.hpp"
#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/ui/kit/animation/panel_animation.hpp"

REGISTER_TYPE(WindowSettingsToggle);

void WindowSettingsToggle::Describe(Fields& f) {
  f("toggle", _toggle, Fill::Child);
  f("on", _on);
  f("off", _off);
}

void WindowSettingsToggle::Subscribe(IObservableProperty<bool>& prop) {
  _prop = &prop;
  _toggle->SetOnQuietly(prop);
  _follows = prop.ValueChanged.Subscribe(this, [this](auto&&...) { Show(*_prop, false); });
  _writes = _toggle->Changed.Subscribe(this, [this](bool on) { *_prop = on; });
  ShowOnceEntered().Detach();
}

// A window that opens plays all animations in its tree, including those of both states. Afterwards the look of the
// present state is shown again.
Task<> WindowSettingsToggle::ShowOnceEntered() {
  constexpr int Frames = 3;
  for (int i = 0; i < Frames; ++i) co_await Wait::NextFrame(this);
  Show(*_prop, true);
}

void WindowSettingsToggle::Show(bool on, bool isFirst) {
  _toggle->SetOnQuietly(on);
  UITweenExtensions::EnterAnimations(on ? _on : _off).Detach();
  UITweenExtensions::ExitAnimations(on ? _off : _on, isFirst).Detach();  // the first time, without an animation
}
