/*
 * Matches the caption's colour to the toggle, at once on creation and with a short fade after each
 * change.
 */
#include "game/ui/windows/settings/widgets/ui_settings_tap.hpp"

#include "engine/data/types.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"

REGISTER_TYPE(UISettingsTap);

static constexpr double FadeSeconds = 0.25;

void UISettingsTap::Describe(Fields& f) {
  f("toggle", _toggle, Fill::Self);
  f("label", _label, Fill::Required);
  f("defaultTextColor", _defaultTextColor);
  f("selectedTextColor", _selectedTextColor);
}

void UISettingsTap::OnCreated() {
  _label->SetTint(ColorFor(_toggle->IsOn()));
  _toggle->Changed.Add(this, &UISettingsTap::FadeCaption);
}

void UISettingsTap::FadeCaption(bool on) {
  // Two fades would fight over the tint. The new one starts from the present tint, so quick
  // switching causes no jump.
  Tweens::KillAll(this);
  auto tint = [this](Color color) { _label->SetTint(color); };
  // Unscaled time lets the fade run while the game is paused.
  Tweens::Value(this, _label->Tint(), ColorFor(on), FadeSeconds, tint).On(Clock::Unscaled);
}
