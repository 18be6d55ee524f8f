// The tab of the account: sign-in, saves, achievements, language, downloaded parts of the game, help and store links.
#pragma once
#include "game/ui/windows/content_packs/content_pack_totals.hpp"
#include "game/ui/windows/settings/pages/ui_settings_rows_page.hpp"

class UILocalizedLabel;

class UISettingsAccountPage : public UISettingsRowsPage {
 public:
  void ShowSavesRow() { Select(*_savesRow); }

  void OnCreated() override;
  void OnEnabled() override;
  void Describe(Fields& f) override;

 private:
  void ShowLanguage();
  void ShowGameParts();

  std::vector<Ref<UILocalizedLabel>> _languageValues;
  Ref<UISettingsRow> _savesRow, _gamePartsRow;
  Ref<UILocalizedLabel> _gamePartsValue;

  ContentPackAmount _gameParts;
};
