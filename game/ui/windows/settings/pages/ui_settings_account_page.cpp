/*
 * Keeps the account tab's language names, its row of downloaded game parts and its list of rows up
 * to date. Events for language, sign-in and content packs update it after creation, and enabling
 * the page reads language and packs afresh.
 */
#include "game/ui/windows/settings/pages/ui_settings_account_page.hpp"

#include "engine/data/types.hpp"
#include "engine/localisation/language_name.hpp"
#include "engine/localisation/localisation.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/platform/cloud/cloud_auth.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/settings/pages/ui_settings_row.hpp"

REGISTER_TYPE(UISettingsAccountPage);

void UISettingsAccountPage::Describe(Fields& f) {
  UISettingsRowsPage::Describe(f);
  f("languageValues", _languageValues);
  f("savesRow", _savesRow, Fill::Required);
  f("gamePartsRow", _gamePartsRow, Fill::Required);
  f("gamePartsValue", _gamePartsValue, Fill::Required);
}

void UISettingsAccountPage::OnCreated() {
  _gamePartsValue->Subscribe(_gameParts.Text());
  Localisation::Changed.Add(this, &UISettingsAccountPage::ShowLanguage);
  Facade::CloudAuth->IsSignedInChanged.Add(this, [this](ICloudAuth&) { Refresh(); });
  Facade::ContentPacks->StatusChanged.Add(this, [this](const ContentPackStatus&) { ShowGameParts(); });
}

void UISettingsAccountPage::OnEnabled() {
  ShowLanguage();
  // Comes before the base class's OnEnabled, so the row of game parts is already shown or hidden
  // when that runs.
  ShowGameParts();
  UISettingsRowsPage::OnEnabled();
}

void UISettingsAccountPage::ShowLanguage() {
  for (auto label : _languageValues) label->SetText(NativeName(Localisation::Selected()));
}

void UISettingsAccountPage::ShowGameParts() {
  const ContentPackTotals totals(*Facade::ContentPacks);
  const bool hasParts = totals.Bytes > 0;
  // The rows are refreshed only when this row appears or disappears. Other status changes just
  // update the amounts below.
  if (_gamePartsRow->Object().ActiveSelf() != hasParts) {
    _gamePartsRow->Object().SetActive(hasParts);
    Refresh();
  }
  _gameParts.Show(totals.DoneBytes(), totals.Bytes);
}
