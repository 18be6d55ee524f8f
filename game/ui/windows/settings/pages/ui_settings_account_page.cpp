#include "game/ui/windows/settings/pages/ui_settings_account_page.hpp"

#include "engine/data/types.hpp"
#include "engine/localisation/language_name.hpp"
#include "engine/localisation/localisation.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/content/content_packs.hpp"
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
  _gamePartsValue->Subscribe(LocString("Master", "ContentPack Progress", _doneMegabytes, _totalMegabytes));
  Localisation::Changed.Add(this, &UISettingsAccountPage::ShowLanguage);
  Facade::CloudAuth->IsSignedInChanged.Add(this, [this](ICloudAuth&) { Refresh(); });
  Facade::ContentPacks->StatusChanged.Add(this, [this](const ContentPackStatus&) { ShowGameParts(); });
}

void UISettingsAccountPage::OnEnabled() {
  ShowLanguage();
  ShowGameParts();
  UISettingsRowsPage::OnEnabled();
}

void UISettingsAccountPage::ShowLanguage() {
  for (auto label : _languageValues) label->SetText(NativeName(Localisation::Selected()));
}

void UISettingsAccountPage::ShowGameParts() {
  const IContentPacks& packs = *Facade::ContentPacks;
  int64_t total = 0, remaining = 0;
  for (const std::string& pack : packs.PackIds()) {
    total += packs.PackBytes(pack);
    remaining += packs.GetStatus(pack).Remaining();
  }
  if (_gamePartsRow->Object().ActiveSelf() != (total > 0)) {
    _gamePartsRow->Object().SetActive(total > 0);
    Refresh();
  }
  if (total <= 0) return;
  _doneMegabytes = (total - std::min(total, remaining)) / Megabyte;
  _totalMegabytes = RoundMegabytes(total);
}
