// The settings of play: warnings of attacks, the map, and what is shown of loot.
#pragma once
#include "engine/localisation/loc_string.hpp"
#include "game/ui/windows/settings/pages/ui_settings_rows_page.hpp"

class UILocalizedLabel;
class UiButton;
class WindowSettingsToggle;
struct Settings;

class UISettingsGamePage : public UISettingsRowsPage {
 public:
  void Show();

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  struct MapCard {  // one of the two looks of the map, to choose from
    Ref<UiButton> SelectButton;
    Ref<SceneObject> Outline, SelectedMark;
    void Show(bool chosen) const;
    void Describe(Fields& f);
  };

  Ref<WindowSettingsToggle> _magesAttackIndicators, _bossesAttackIndicators, _fadedMap;
  Ref<UILocalizedLabel> _magesValue, _bossesValue, _lootLabelsValue, _lootFilterValue;
  MapCard _fadedMapOn, _fadedMapOff;
  Ref<UiButton> _lootLabelsCustomize;

  Ref<Settings> _settings;
  LocInt _lootFilterOn;
};
