/*
 * Ties six volume sliders and a toggle to the shared settings and shows each value as text. A
 * slider writes its setting, and the setting's ValueChanged then updates the text, so changes made
 * elsewhere show up too. The toggle works the same way, but with on and off in place of a
 * percentage.
 */
#include "game/ui/windows/settings/pages/ui_settings_sound_page.hpp"

#include "engine/data/types.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/settings/settings_texts.hpp"
#include "game/ui/windows/settings/widgets/window_settings_slider.hpp"
#include "game/ui/windows/settings/widgets/window_settings_toggle.hpp"

REGISTER_TYPE(UISettingsSoundPage);

void UISettingsSoundPage::Describe(Fields& f) {
  UISettingsRowsPage::Describe(f);
  f("master", _master, Fill::Required);
  f("masterValue", _masterValue, Fill::Required);
  f("music", _music, Fill::Required);
  f("musicValue", _musicValue, Fill::Required);
  f("effects", _effects, Fill::Required);
  f("effectsValue", _effectsValue, Fill::Required);
  f("interface", _interface, Fill::Required);
  f("interfaceValue", _interfaceValue, Fill::Required);
  f("voices", _voices, Fill::Required);
  f("voicesValue", _voicesValue, Fill::Required);
  f("ambience", _ambience, Fill::Required);
  f("ambienceValue", _ambienceValue, Fill::Required);
  f("touchSound", _touchSound, Fill::Required);
  f("touchSoundValue", _touchSoundValue, Fill::Required);
}

void UISettingsSoundPage::OnCreated() {
  Settings& settings = Facade::Storage->SharedStorage->Settings;
  // No range is passed on to the sliders, so each volume runs over the default 0 to 1.
  Bind(*_master, *_masterValue, settings.Volume);
  Bind(*_music, *_musicValue, settings.VolumeMusic);
  Bind(*_effects, *_effectsValue, settings.VolumeFx);
  Bind(*_interface, *_interfaceValue, settings.VolumeUi);
  Bind(*_voices, *_voicesValue, settings.VolumeNpc);
  Bind(*_ambience, *_ambienceValue, settings.VolumeAmbient);
  _touchSound->Subscribe(settings.TouchSfx);
  // The handler below runs only on a change, so the first text has to be set here.
  SettingsTexts::ShowOnOff(*_touchSoundValue, settings.TouchSfx);
  settings.TouchSfx.ValueChanged.Add(
      this, [this](auto& change) { SettingsTexts::ShowOnOff(*_touchSoundValue, change.NewValue); });
}

void UISettingsSoundPage::Bind(WindowSettingsSlider& slider, UILocalizedLabel& label,
                               IObservableProperty<float>& volume) {
  // A slider that delays its writes also delays this text until release, because the text follows
  // the setting and not the slider's position.
  slider.SubscribeSlider(volume);
  SettingsTexts::ShowPercent(label, volume);
  // The label is given as the subscriber because the handler keeps a reference to it, not to the
  // page.
  volume.ValueChanged.Add(&label, [&label](const ObservablePropertyChangedEventArgs<float>& change) {
    SettingsTexts::ShowPercent(label, change.NewValue);
  });
}
