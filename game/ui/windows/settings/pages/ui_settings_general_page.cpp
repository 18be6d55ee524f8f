/*
 * Shows the language and the graphics mode, steps that mode lighter or heavier, and keeps the
 * gamepad links of this tab up to date. The labels follow the saved settings and not the buttons:
 * a change to a graphics option arrives through ValueChanged and ends in RefreshGraphics,
 * whichever page made it. StepGraphics and RefreshGraphics share _busy, which lets one step run at
 * a time. Whatever may change which controls can be used ends in NavigateNextFrame, which links
 * them anew one frame later.
 */
#include "game/ui/windows/settings/pages/ui_settings_general_page.hpp"

#include "engine/data/types.hpp"
#include "engine/localisation/language_name.hpp"
#include "engine/localisation/localisation.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/platform/cloud/cloud_auth.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/settings/graphics/ui_graphics_settings_page.hpp"
#include "game/ui/windows/settings/pages/ui_settings_rows_page.hpp"
#include "game/ui/windows/settings/settings_navigation.hpp"
#include "game/ui/windows/settings/window_settings.hpp"

REGISTER_TYPE(UISettingsGeneralPage);

void UISettingsGeneralPage::Describe(Fields& f) {
  f("window", _window, Fill::Parent);
  f("languageValue", _languageValue, Fill::Required);
  f("graphicsMode", _graphicsMode, Fill::Required);
  f("graphicsNote", _graphicsNote, Fill::Required);
  f("graphicsLighter", _graphicsLighter, Fill::Required);
  f("graphicsHeavier", _graphicsHeavier, Fill::Required);
  f("soundLink", _soundLink, Fill::Required);
  f("graphicsLink", _graphicsLink, Fill::Required);
  f("controlsLink", _controlsLink, Fill::Required);
}

void UISettingsGeneralPage::OnCreated() {
  // Has to come first, since the loop over the graphics options below reads them through this
  // pointer.
  _settings = &Facade::Storage->SharedStorage->Settings;
  _graphicsLighter->Clicked.Add(this, [this] { return StepGraphics(-1); });
  _graphicsHeavier->Clicked.Add(this, [this] { return StepGraphics(+1); });
  _soundLink->Clicked.Add(this, [this] { _window->ShowTab(Window_Settings::SoundTab); });
  _graphicsLink->Clicked.Add(this, [this] { _window->ShowTab(Window_Settings::GraphicsTab); });
  _controlsLink->Clicked.Add(_window.Get(), &Window_Settings::ShowGamepadIcons);
  for (auto* option : GraphicsChoice::Options(*_settings))
    option->ValueChanged.Add(this, [this](auto&) { RefreshGraphics(); });
  Localisation::Changed.Add(this, &UISettingsGeneralPage::ShowLanguage);
  Facade::CloudAuth->IsSignedInChanged.Add(this, [this](ICloudAuth&) { return NavigateNextFrame(); });
}

void UISettingsGeneralPage::OnEnabled() {
  ShowLanguage();
  RefreshGraphics();
  NavigateNextFrame().Detach();
}

void UISettingsGeneralPage::ShowLanguage() { _languageValue->SetText(NativeName(Localisation::Selected())); }

void UISettingsGeneralPage::RefreshGraphics() {
  const GraphicsChoice choice = GraphicsChoice::From(*_settings);
  const Name mode = UIGraphicsSettingsPage::ModeKey(choice.Preset());
  _graphicsMode->Subscribe(LocString("Master", mode));
  // Each mode needs a second entry in the table, under its own key with "-note" added.
  _graphicsNote->Subscribe(LocString("Master", Name(fmt::format("{}-note", mode.Text()))));
  // Neighbour gives an index into Presets, or a negative number if there is no preset in that
  // direction, so at either end one button stays off.
  _graphicsLighter->SetInteractable(!_busy && choice.Neighbour(-1) >= 0);
  _graphicsHeavier->SetInteractable(!_busy && choice.Neighbour(+1) >= 0);
  NavigateNextFrame().Detach();  // a gamepad must skip a button that can't be used
}

Task<> UISettingsGeneralPage::StepGraphics(int direction) {
  const int index = GraphicsChoice::From(*_settings).Neighbour(direction);
  // A click during a running step is dropped, not queued.
  if (_busy || index < 0) co_return;
  _busy = true;
  // Runs on every way out, also if ApplyAsync throws; otherwise both buttons would stay off. _busy
  // is cleared before RefreshGraphics because that reads it.
  Finally done{[this] {
    _busy = false;
    if (Alive()) RefreshGraphics();
  }};
  co_await GraphicsChoice::Of(GraphicsChoice::Presets[size_t(index)]).ApplyAsync(*_settings);
}

Task<> UISettingsGeneralPage::NavigateNextFrame() {
  co_await Wait::NextFrame(this);
  UiToggle& tab = _window->TabToggle(Window_Settings::GeneralTab);
  // During the wait the page may have stopped or another tab may have been chosen, and the tabs
  // must then not be linked to controls of this page.
  if (!Running() || !tab.IsOn()) co_return;
  SettingsNavigation::CollectInteractable(*this, _selectables);
  if (_selectables.empty()) co_return;
  SettingsNavigation::Link(_selectables);
  for (auto control : _selectables) {
    UiSelectable::Links links = *control->Navigation();
    // Link leaves Up empty where no control lies above, so just the topmost controls lead back to
    // the tab.
    if (!links.Up) links.Up = &tab;
    control->Navigate(links);
  }
  _window->LinkTabsTo(UISettingsRowsPage::FirstInReadingOrder(_selectables));
}
