/*
 * Runs the tabbed settings window. A change of a tab's toggle shows or hides the page with the
 * same index, so ShowTab only turns a toggle on and the rest follows from its Changed event. The
 * handlers of tabs and buttons are attached in OnCreated, while OnOpening runs at each opening to
 * choose the general tab, bind the volume sliders and remember the graphics options. On closing,
 * those options are compared with the present ones, and a difference is reported.
 */
#include "game/ui/windows/settings/window_settings.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/app/gameplay/game_exit.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/services/facade_constants.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/settings/account/link_buttons.hpp"
#include "game/ui/windows/settings/pages/ui_settings_account_page.hpp"
#include "game/ui/windows/settings/pages/ui_settings_controls_page.hpp"
#include "game/ui/windows/settings/pages/ui_settings_rows_page.hpp"
#include "game/ui/windows/settings/widgets/ui_settings_tap.hpp"
#include "game/ui/windows/settings/widgets/window_settings_slider.hpp"

class Window_Credits;
class Window_Language;

REGISTER_TYPE(Window_Settings);

void Window_Settings::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("toggles", _toggles, Fill::Child);
  f("pages", _pages, Fill::Required);
  f("account", _account, Fill::Child);
  f("controlsPage", _controlsPage, Fill::Child);
  f("language", _language);
  f("manageProgress", _manageProgress);
  f("otherGames", _otherGames, Fill::Required);
  f("credits", _credits, Fill::Required);
  f("exitToMenu", _exitToMenu, Fill::Required);
  f("exitToMenuLabel", _exitToMenuLabel, Fill::Required);
  f("exitFromGame", _exitFromGame, Fill::Required);
  f("generalMusicSlider", _generalMusicSlider, Fill::Required);
  f("generalSfxSlider", _generalSfxSlider, Fill::Required);
}

// A tab number is an index into both _toggles and the children of _pages, so these two and the Tab
// enum must keep the same order. at() throws if the number is out of range.
UiToggle& Window_Settings::TabToggle(int tab) const { return _toggles.at(size_t(tab))->Toggle(); }
SceneObject& Window_Settings::Page(int tab) const { return _pages->Children()[size_t(tab)]->Object(); }
void Window_Settings::ShowTab(int tab) { TabToggle(tab).SetOn(true); }

void Window_Settings::LinkTabsTo(UiSelectable& below) {
  // Needs at least one toggle: with none, last would be -1 and TabToggle(last) would throw. With
  // six, tab 0 gets no left neighbour and tab 5 no right one, so the row doesn't wrap around.
  const int last = int(_toggles.size()) - 1;
  for (int tab = 0; tab <= last; ++tab)
    TabToggle(tab).Navigate(UiSelectable::Links{.Left = tab > 0 ? &TabToggle(tab - 1) : nullptr,
                                                .Up = CloseButton(),
                                                .Right = tab < last ? &TabToggle(tab + 1) : nullptr,
                                                .Down = &below});
  CloseButton()->Navigate(UiSelectable::Links{.Left = &TabToggle(last), .Down = &TabToggle(last)});
}

void Window_Settings::OnCreated() {
  KorvaneWindow::OnCreated();
  for (int tab = 0; tab < int(_toggles.size()); ++tab) {
    TabToggle(tab).Changed.Add(this, [this, tab](bool isOn) { return SwitchPage(tab, isOn); });
    // Sets the starting state directly, without the animations that SwitchPage plays.
    Page(tab).SetActive(TabToggle(tab).IsOn());
  }
  Opening.Add(this, [this](WindowBase&) { OnOpening(); });
  Closing.Add(this, [this](WindowBase&) { ReportGraphicsChange(); });
  BindButtons();
}

void Window_Settings::BindButtons() {
  _credits->Clicked.Add([] { WindowManager::OpenWindowAsync(WindowOf<Window_Credits>).Detach(); });
  for (auto button : _language)
    button->Clicked.Add([] { WindowManager::OpenWindowAsync(WindowOf<Window_Language>).Detach(); });
  for (auto button : _manageProgress)
    button->Clicked.Add(this, [this] {
      ShowTab(AccountTab);
      _account->ShowSavesRow();
    });
  _otherGames->Clicked.Add(this, [this] { return OpenLinkOnce(_otherGames, Facade::Constants::Urls::DevPage()); });
  _exitToMenu->Clicked.Add(this,
                           [this] { return GameExit::ExitToMenuOrLeaveDungeonAsync(DungeonLeaveWay::Settings, this); });
  _exitFromGame->Clicked.Add([] { GameExit::QuitAsync().Detach(); });
}

void Window_Settings::OnOpening() {
  // Each opening starts on the general tab, whichever was chosen before.
  ShowTab(GeneralTab);
  Settings& settings = Facade::Storage->SharedStorage->Settings;
  _generalMusicSlider->SubscribeSlider(settings.VolumeMusic);
  _generalSfxSlider->SubscribeSlider(settings.VolumeFx);
  _exitToMenuLabel->Subscribe(GameExit::Label());
  _exitToMenu->Object().SetActive(bool(Facade::Gameplay));  // in the main menu there is no game to leave
  // Taken anew at each opening, so that a report covers the changes of one visit.
  _graphicsOnOpen = GraphicsChoice::From(settings);
}

// Compares only the two ends of a visit, so an option that was changed and then set back isn't
// reported.
void Window_Settings::ReportGraphicsChange() const {
  const GraphicsChoice now = GraphicsChoice::From(Facade::Storage->SharedStorage->Settings);
  if (now != _graphicsOnOpen) ReportGraphicsChanged(_graphicsOnOpen, now);
}

void Window_Settings::ShowGamepadIcons() {
  ShowTab(ControlsTab);
  _controlsPage->ShowGamepadIconsRow();
}

// Only the page's own animations are played: those further down belong to its switches.
Task<> Window_Settings::SwitchPage(int tab, bool isOn) {
  // Held as a Ref because the page may be destroyed during the wait below, which the test of
  // `page` after it relies on.
  const Ref<SceneObject> page = &Page(tab);
  const PanelAnimations animations = page->FindAll<IPanelAnimation>();
  if (isOn) {
    page->SetActive(true);
    if (auto rows = page->Find<UISettingsRowsPage>()) rows->Refresh();  // OnEnabled isn't called if the page was active
    WindowFocus::Offer(&TabToggle(tab).Object());                       // the focus may still be in the old page
    UITweenExtensions::EnterAnimations(animations).Detach();
  } else if (page->ActiveSelf()) {
    // The page stays active until its exit animations are over. A page that is already inactive
    // has nothing to hide and skips this branch.
    co_await UITweenExtensions::ExitAnimations(animations);
    if (page && !TabToggle(tab).IsOn()) page->SetActive(false);  // the player may have come back meanwhile
  }
}
