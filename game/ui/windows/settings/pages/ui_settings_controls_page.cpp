/*
 * Binds the control settings to their dropdowns and toggles, and shows each value as text beside
 * them. The widgets are subscribed to the saved properties, and a change in any of these
 * properties runs Show, which rewrites all the texts. Vibration rows also depend on the device:
 * both are hidden when it isn't a phone, and the shake row needs vibration switched on as well.
 */
#include "game/ui/windows/settings/pages/ui_settings_controls_page.hpp"

#include "engine/data/types.hpp"
#include "engine/platform/platform_host.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/settings/pages/ui_settings_row.hpp"
#include "game/ui/windows/settings/settings_texts.hpp"
#include "game/ui/windows/settings/widgets/window_settings_dropdown.hpp"
#include "game/ui/windows/settings/widgets/window_settings_toggle.hpp"

class Window_SettingsMobileControls;

REGISTER_TYPE(UISettingsControlsPage);

// Indexed by the numeric value of MoveStickModes, so the order here must follow that enum.
static constexpr std::string_view MoveStickDescriptionKeys[]{"settings-move-stick-fixed-description",
                                                             "settings-move-stick-floating-description",
                                                             "settings-move-stick-dynamic-description"};

void UISettingsControlsPage::Describe(Fields& f) {
  UISettingsRowsPage::Describe(f);
  f("customize", _customize);
  f("moveStick", _moveStick, Fill::Required);
  f("moveStickValue", _moveStickValue, Fill::Required);
  f("moveStickDescription", _moveStickDescription, Fill::Required);
  f("touchEffect", _touchEffect, Fill::Required);
  f("touchEffectValue", _touchEffectValue, Fill::Required);
  f("gamepadIcons", _gamepadIcons, Fill::Required);
  f("gamepadIconsValue", _gamepadIconsValue, Fill::Required);
  f("gamepadIconsRow", _gamepadIconsRow, Fill::Required);
  f("vibration", _vibration, Fill::Required);
  f("vibrationValue", _vibrationValue, Fill::Required);
  f("shakeVibration", _shakeVibration, Fill::Required);
  f("shakeVibrationValue", _shakeVibrationValue, Fill::Required);
}

bool UISettingsControlsPage::VibrationAvailable() { return Facade::Host->Device.IsPhone(); }

void UISettingsControlsPage::OnCreated() {
  _settings = &Facade::Storage->SharedStorage->Settings;
  for (auto button : _customize) button->Clicked.Add(this, &UISettingsControlsPage::OpenMobileControls);
  _moveStick->Subscribe(_settings->MobileUI.MoveStickMode);
  _gamepadIcons->Subscribe(_settings->GamepadIcons);
  _touchEffect->Subscribe(_settings->TouchVfx);
  _vibration->Subscribe(_settings->Vibration);
  _shakeVibration->Subscribe(_settings->ShakeVibration);
  // Set once, as the answer depends on the device and not on a setting.
  _vibration->Object().SetActive(VibrationAvailable());

  // Takes any arguments, because the properties hold different types and pass them to their
  // handlers. Show reads everything from the settings instead.
  auto show = [this](auto&&...) { Show(); };
  _settings->TouchVfx.ValueChanged.Add(this, show);
  _settings->GamepadIcons.ValueChanged.Add(this, show);
  _settings->Vibration.ValueChanged.Add(this, show);
  _settings->ShakeVibration.ValueChanged.Add(this, show);
  _settings->MobileUI.MoveStickMode.ValueChanged.Add(this, show);
  // The handlers run on changes, so the first texts have to be filled in here.
  Show();
}

void UISettingsControlsPage::Show() {
  SettingsTexts::ShowEnum(*_gamepadIconsValue, _settings->GamepadIcons.Value());
  SettingsTexts::ShowOnOff(*_touchEffectValue, _settings->TouchVfx);
  SettingsTexts::ShowOnOff(*_vibrationValue, _settings->Vibration);
  SettingsTexts::ShowOnOff(*_shakeVibrationValue, _settings->ShakeVibration);
  ShowShakeVibrationRow();

  const MoveStickModes mode = _settings->MobileUI.MoveStickMode;
  SettingsTexts::ShowEnum(*_moveStickValue, mode);
  // A saved mode outside the table still gets a description: with three keys, -1 becomes 0 and 5
  // becomes 2.
  const int known = std::clamp(int(mode), 0, int(std::size(MoveStickDescriptionKeys)) - 1);
  _moveStickDescription->Subscribe(LocString("Master", Name(MoveStickDescriptionKeys[known])));
}

void UISettingsControlsPage::ShowShakeVibrationRow() {
  const bool isWanted = VibrationAvailable() && _settings->Vibration;
  // Show gets here after every change of a setting, so the rows are refreshed only if this one
  // really has to appear or disappear.
  if (_shakeVibration->Object().ActiveSelf() == isWanted) return;
  _shakeVibration->Object().SetActive(isWanted);
  Refresh();
}

Task<> UISettingsControlsPage::OpenMobileControls() {
  // Recorded before the window is opened, so the flag is set however long the opening takes.
  _settings->MobileControlsEditorOpened = true;
  co_await WindowManager::OpenWindowAsync(WindowOf<Window_SettingsMobileControls>);
}
