// The sound tab, with the volumes.
#pragma once
#include "game/core/observable_property.hpp"
#include "game/ui/windows/settings/pages/ui_settings_rows_page.hpp"

class UILocalizedLabel;
class WindowSettingsSlider;
class WindowSettingsToggle;

class UISettingsSoundPage : public UISettingsRowsPage {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  // Sets the text at once and again on each change. The handler keeps a reference to the label, so
  // the label must live as long as the subscription.
  void Bind(WindowSettingsSlider& slider, UILocalizedLabel& label, IObservableProperty<float>& volume);

  // Each slider belongs with the label below that has its name plus "Value".
  Ref<WindowSettingsSlider> _master, _music, _effects, _interface, _voices, _ambience;
  Ref<UILocalizedLabel> _masterValue, _musicValue, _effectsValue, _interfaceValue, _voicesValue, _ambienceValue;
  Ref<WindowSettingsToggle> _touchSound;
  Ref<UILocalizedLabel> _touchSoundValue;
};
