/*
 * Ties each tab to the page with the same index and lets the tabs drive the pages: a change of a
 * toggle reaches ShowPage, which opens or closes the page. Each time the window opens,
 * PreparePages resets the tabs after the first and turns on the one for the stored page. OpenPage
 * stores that page, and switches tabs at once only if the window is already open.
 */
#include "game/ui/windows/shop/panel/window_donate.hpp"

#include <algorithm>

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/economy/offers/offer_rerun_service.hpp"
#include "game/platform/attribution.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/shop/panel/ui_donate_panel_toggle.hpp"

REGISTER_TYPE(Window_Donate);

void Window_Donate::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("animations", _animations);
  f("pages", _pages, Fill::Child);
  f("toggles", _toggles, Fill::Child);
}

void Window_Donate::OnCreated() {
  KorvaneWindow::OnCreated();
  Opening.Add(this, [this](WindowBase&) { PreparePages(); });
  for (size_t i = 0; i < _toggles.size(); ++i) {
    // More tabs than pages would make at() throw here, when the window is created.
    _toggles[i]->SetPage(*_pages.at(i));
    _toggles[i]->Toggle().Changed.Add(this, [this, i](bool isOn) { ShowPage(i, isOn); });
  }
}

// The tab takes the focus, which may be in the page that closes.
void Window_Donate::ShowPage(size_t index, bool isOn) {
  if (!isOn) {
    _pages[index]->Close();
    return;
  }
  _pages[index]->Open();
  WindowFocus::Offer(&_toggles[index]->Object());
}

// The control with the focus may have vanished, such as the ad button of an item that has just sold out: then the open
// tab takes the focus.
void Window_Donate::OnLateFrame() {
  if (WindowFocus::CanHaveFocus(Focus)) return;
  for (auto tab : _toggles)
    if (tab->Toggle().IsOn()) Focus = &tab->Object();
}

void Window_Donate::OpenPage(PageId pageId) {
  const auto page = std::ranges::find(_pages, pageId, [](auto& one) { return one->PageId(); });
  _openPage = page != _pages.end() ? *page : nullptr;
  // In other states the page is only remembered, and PreparePages turns to it at the next opening.
  if (_openPage && State() == WindowState::Opened) _toggles[size_t(page - _pages.begin())]->Toggle().SetOn(true);
}

Task<Ref<Window_Donate>> Window_Donate::OpenAt(PageId pageId) {
  const auto panel = co_await WindowManager::CreateWindowAsync(WindowOf<Window_Donate>);
  // The page is chosen before the window opens, so that PreparePages already finds it.
  panel->OpenPage(pageId);
  panel->Open();
  co_return panel;
}

void Window_Donate::PreparePages() {
  Facade::MmpProvider().TrackEvent("store_open");
  if (Facade::OfferReruns) Facade::OfferReruns->Evaluate();
  for (size_t i = 1; i < _pages.size(); ++i) {
    _pages[i]->Close(true);
    _toggles[i]->Toggle().SetOn(false);
  }
  const auto shown = _openPage ? std::ranges::find(_pages, _openPage) : _pages.begin();
  UiToggle& tab = _toggles[size_t(shown - _pages.begin())]->Toggle();
  // A tab that is already on reports no change, so ShowPage wouldn't run and the page has to be
  // opened directly.
  if (tab.IsOn())
    (*shown)->Open();
  else
    tab.SetOn(true);  // which opens the page
}

Task<> Window_Donate::OpenPanel() {
  if (State() != WindowState::Pending) co_return;
  Object().SetActive(true);
  SoundManager::PlaySfx2D(OpenSfx);
  // Comes before the animations, so that the pages are prepared by the time the panel moves in.
  CallOnOpening();
  co_await EnterAnimations(_animations);
  CallOnOpened();
}

Task<> Window_Donate::ClosePanel() {
  // A panel that isn't fully open ignores the call, without a sound or an event.
  if (State() != WindowState::Opened) co_return;
  SoundManager::PlaySfx2D(CloseSfx);
  CallOnClosing();
  co_await ExitAnimations(_animations);
  CallOnClosed();
}
