/*
 * Completes the task of WaitForResult when the window closes, and tells how it was closed. The
 * shop button and a received ad reward both go through CloseWith; closing in any other way leaves
 * the initial Result::Closed.
 */
#include "game/ui/windows/map/window_not_enough_teleportation_scrolls.hpp"

#include "engine/ui/widgets/ui_button.hpp"
#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/economy/shop/rewarded_ad_button.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(Window_NotEnoughTeleportationScrolls);

void Window_NotEnoughTeleportationScrolls::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("openDonatePanel", _openDonatePanel, Fill::Required);
  f("rewardedButton", _rewardedButton, Fill::Required);
}

void Window_NotEnoughTeleportationScrolls::OnCreated() {
  KorvaneWindow::OnCreated();
  Closed.Add(this, [this](WindowBase&) { _completer.TrySet(_result); });
  _openDonatePanel->Clicked.Add(this, [this] { CloseWith(Result::DonatePanelOpened); });
  _rewardedButton->RewardReceived.Add(this, [this] {
    CloseWith(Result::AdWatched);
    if (!Facade::AnalyticsProvider) return;
    FirebaseAnalyticsProvider::Send("Rewarded_TeleportScroll");
    FirebaseAnalyticsProvider::SendRewardedWatched("TeleportScroll");
  });
}

void Window_NotEnoughTeleportationScrolls::CloseWith(Result result) {
  // Must be set before Close(), because the Closed handler hands this value to whoever is waiting.
  _result = result;
  Close();
}
