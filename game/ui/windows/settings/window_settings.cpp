#include "game/ui/windows/settings/window_settings.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/windows/settings/pages/ui_settings_rows_page.hpp"
#include "game/ui/windows/settings/widgets/ui_settings_tap.hpp"

REGISTER_TYPE(Window_Settings);

void Window_Settings::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("toggles", _toggles, Fill::Child);
  f("pages", _pages, Fill::Required);
}

UiToggle& Window_Settings::TabToggle(int tab) const { return _toggles.at(size_t(tab))->Toggle(); }
SceneObject& Window_Settings::Page(int tab) const { return _pages->Children()[size_t(tab)]->Object(); }
void Window_Settings::ShowTab(int tab) { TabToggle(tab).SetOn(true); }

void Window_Settings::LinkTabsTo(UiSelectable& below) {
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
    Page(tab).SetActive(TabToggle(tab).IsOn());
  }
  Opening.Add(this, [this](WindowBase&) { ShowTab(0); });
}

// Only the page's own animations are played: those further down belong to its switches.
Task<> Window_Settings::SwitchPage(int tab, bool isOn) {
  const Ref<SceneObject> page = &Page(tab);
  const PanelAnimations animations = page->FindAll<IPanelAnimation>();
  if (isOn) {
    page->SetActive(true);
    if (auto rows = page->Find<UISettingsRowsPage>()) rows->Refresh();  // also one that had not faded out yet
    WindowFocus::Offer(*this, &TabToggle(tab).Object());  // a shoulder may have turned the page under the focus
    UITweenExtensions::EnterAnimations(animations).Detach();
  } else if (page->ActiveSelf()) {
    co_await UITweenExtensions::ExitAnimations(animations);
    if (page && !TabToggle(tab).IsOn()) page->SetActive(false);  // the player may have come back meanwhile
  }
}
