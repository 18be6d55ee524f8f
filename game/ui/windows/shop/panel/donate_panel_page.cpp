#include "game/ui/windows/shop/panel/donate_panel_page.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_group.hpp"
#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/ui/kit/widgets/ui_alert.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"

REGISTER_TYPE(DonatePanelPage);

void DonatePanelPage::Describe(Fields& f) {
  f("pageId", _pageId);
  f("canvas", _canvas, Fill::Self);
  f("canvasGroup", _canvasGroup, Fill::Self);
}

void DonatePanelPage::OnCreated() { _window = FindAbove<KorvaneWindow>(); }

std::vector<Ref<IAlertSource>> DonatePanelPage::AlertSources(bool inactive) {
  return Object().FindAllBelow<IAlertSource>(inactive);
}

// Controls on a disabled canvas can't be clicked, but keys and gamepads would still reach them, so the group is
// disabled too.
void DonatePanelPage::SetVisible(bool visible) {
  _canvas->SetEnabled(visible);
  _canvasGroup->SetInteractable(visible);
}

Task<> DonatePanelPage::OpenAsync(bool instant) {
  const int call = ++_calls;
  if (!std::exchange(_initialized, true)) Initialize();
  FirebaseAnalyticsProvider::Send("Donate_Page_" + Object().Name);
  Opening.Raise();
  SetVisible(true);
  _canvas->SetCatchesHits(false);
  co_await _window->EnterAnimations(Object(), instant);
  if (call != _calls) co_return;
  _canvas->SetCatchesHits(true);
  Opened.Raise();
}

Task<> DonatePanelPage::CloseAsync(bool instant) {
  const int call = ++_calls;
  Closing.Raise();
  _canvas->SetCatchesHits(false);
  co_await _window->ExitAnimations(Object(), instant);
  if (call != _calls) co_return;  // a newer call decides whether the page is visible
  SetVisible(false);
  Closed.Raise();
}
