/*
 * Connects the game settings to their toggles, texts and the pair of cards for the faded map.
 * Controls and cards write to the saved properties and don't touch the display themselves; the
 * change events run Show, which redraws everything from the settings. The loot options are edited
 * elsewhere, but the page listens to them too, so its count stays current.
 */
#include "game/ui/windows/settings/pages/ui_settings_game_page.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/items/pickups/loot_filter.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/settings/settings_texts.hpp"
#include "game/ui/windows/settings/widgets/window_settings_toggle.hpp"

class Window_SettingsLootLabels;

REGISTER_TYPE(UISettingsGamePage);

void UISettingsGamePage::MapCard::Describe(Fields& f) {
  f("selectButton", SelectButton, Fill::Required);
  f("outline", Outline, Fill::Required);
  f("selectedMark", SelectedMark, Fill::Required);
}

// The chosen card loses its button and gains the outline and the mark, so only the other card can
// be pressed.
void UISettingsGamePage::MapCard::Show(bool chosen) const {
  Outline->SetActive(chosen);
  SelectedMark->SetActive(chosen);
  SelectButton->Object().SetActive(!chosen);
}

void UISettingsGamePage::Describe(Fields& f) {
  UISettingsRowsPage::Describe(f);
  f("magesAttackIndicators", _magesAttackIndicators, Fill::Required);
  f("magesValue", _magesValue, Fill::Required);
  f("bossesAttackIndicators", _bossesAttackIndicators, Fill::Required);
  f("bossesValue", _bossesValue, Fill::Required);
  f("fadedMap", _fadedMap, Fill::Required);
  f("lootLabelsCustomize", _lootLabelsCustomize, Fill::Required);
  f("lootLabelsValue", _lootLabelsValue, Fill::Required);
  f("lootFilterValue", _lootFilterValue, Fill::Required);
  f("fadedMapOn", _fadedMapOn);
  f("fadedMapOff", _fadedMapOff);
}

void UISettingsGamePage::OnCreated() {
  _settings = &Facade::Storage->SharedStorage->Settings;
  _magesAttackIndicators->Subscribe(_settings->MagesAttackIndicators);
  _bossesAttackIndicators->Subscribe(_settings->BossesAttackIndicators);
  _fadedMap->Subscribe(_settings->MapFadeEarlierSessions);
  // Writing the property is enough: its change event runs Show, which updates both cards.
  _fadedMapOn.SelectButton->Clicked.Add(this, [this] { _settings->MapFadeEarlierSessions = true; });
  _fadedMapOff.SelectButton->Clicked.Add(this, [this] { _settings->MapFadeEarlierSessions = false; });
  _lootLabelsCustomize->Clicked.Add(
      [] { WindowManager::OpenWindowAsync(WindowOf<Window_SettingsLootLabels>).Detach(); });
  // These four properties share one handler. The loot labels have no toggle here, just a text, and
  // are changed in their own window.
  for (auto* shown : {&_settings->MagesAttackIndicators, &_settings->BossesAttackIndicators,
                      &_settings->MapFadeEarlierSessions, &_settings->LootLabels.Enabled})
    shown->ValueChanged.Add(this, [this](auto&) { Show(); });

  // The total is worked out once and covers rarities and grades together: 5 of one and 3 of the
  // other would give 8.
  const size_t lootFilterTotal = LootFilter::Rarities().size() + LootFilter::Grades.size();
  // The text is bound here once, and Show supplies the number of enabled options through
  // _lootFilterOn.
  _lootFilterValue->Subscribe(LocString("Master", "settings-loot-filter-count", _lootFilterOn, lootFilterTotal));
  for (auto* option : LootFilter::AllOptions()) option->ValueChanged.Add(this, [this](auto&) { Show(); });
  // Fills in the first values, since the handlers above wait for a change.
  Show();
}

void UISettingsGamePage::Show() {
  SettingsTexts::ShowOnOff(*_magesValue, _settings->MagesAttackIndicators);
  SettingsTexts::ShowOnOff(*_bossesValue, _settings->BossesAttackIndicators);
  SettingsTexts::ShowOnOff(*_lootLabelsValue, _settings->LootLabels.Enabled);
  _lootFilterOn = LootFilter::EnabledCount();
  // Both cards read the same setting with opposite signs, so exactly one is shown as chosen.
  _fadedMapOn.Show(_settings->MapFadeEarlierSessions);
  _fadedMapOff.Show(!_settings->MapFadeEarlierSessions);
  Refresh();  // the button to choose a map may now be on the other card
}
