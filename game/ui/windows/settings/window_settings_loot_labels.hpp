// The settings of the labels over dropped loot.
#pragma once
#include "game/ui/kit/windows/korvane_window.hpp"

class WindowSettingsSlider;
class WindowSettingsToggle;

class Window_SettingsLootLabels : public KorvaneWindow {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ref<WindowSettingsToggle> _labelsEnabled, _lines;
  Ref<WindowSettingsSlider> _scale, _backgroundOpacity;
  // _done only closes the window: the toggles write their settings as soon as they are switched,
  // so nothing waits for it.
  Ref<UiButton> _resetAll, _done;
};
