// The settings of the controls: their layout on the screen, the stick, the touch effect, vibration, gamepad icons.
#pragma once
#include "game/ui/windows/settings/pages/ui_settings_rows_page.hpp"

class UiButton;
class UILocalizedLabel;
class WindowSettingsDropdown;
class WindowSettingsToggle;
struct Settings;

class UISettingsControlsPage : public UISettingsRowsPage {
 public:
  static bool VibrationAvailable();

  void Show();
  void ShowShakeVibrationRow();
  void ShowGamepadIconsRow() { Select(*_gamepadIconsRow); }
  Task<> OpenMobileControls();

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  std::vector<Ref<UiButton>> _customize;
  Ref<WindowSettingsDropdown> _moveStick, _gamepadIcons;
  Ref<UISettingsRow> _gamepadIconsRow;
  Ref<WindowSettingsToggle> _touchEffect, _vibration, _shakeVibration;  // each on its row's object
  Ref<UILocalizedLabel> _moveStickValue, _moveStickDescription, _vibrationValue, _shakeVibrationValue;
  Ref<UILocalizedLabel> _touchEffectValue, _gamepadIconsValue;

  Ref<Settings> _settings;
};
