/*
 * Shows the time to a merchant's next update and lets the player bring it forward a limited number
 * of times a day. A loop that runs while the component is enabled calls UpdateTimer about once a
 * second, which raises Expired when the time is up. A rewarded ad leads to Refresh, which updates
 * the source itself and raises Refreshed. Until Initialize has supplied a source, the loop runs
 * without effect.
 */
#include "game/ui/windows/shop/ui_updates_timer.hpp"

#include <algorithm>

#include "engine/core/wait.hpp"
#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/economy/merchants/merchant_refresh_source.hpp"
#include "game/economy/shop/rewarded_ad_button.hpp"
#include "game/save/schema/economy/daily_counter.hpp"
#include "game/services/facade.hpp"
#include "game/services/time/date_time_provider.hpp"
#include "game/ui/kit/text/countdown_text.hpp"

REGISTER_TYPE(UIUpdatesTimer);

void UIUpdatesTimer::Describe(Fields& f) {
  f("timer", _timer, Fill::Required);
  f("adButton", _adButton, Fill::Required);
  f("limitReached", _limitReached);
  f("limitReachedLabel", _limitReachedLabel);
  f("maxRefreshesPerDay", _maxRefreshesPerDay);
}

void UIUpdatesTimer::OnCreated() {
  _adButton->RewardReceived.Add(this, [this] { Refresh(true); });
}

void UIUpdatesTimer::Initialize(Ref<IMerchantRefreshSource> source, Name labelKey) {
  _source = source;
  _labelKey = labelKey;
  _expired = false;
  UpdateButtons();
  UpdateTimer();
}

int UIUpdatesTimer::RemainingRefreshes() const {
  const int used = _source->Refreshes().CountFor(Facade::DateTimeProvider->Now());
  // The floor of 0 covers a count above the limit: 4 used of 3 gives 0, not -1.
  return std::max(_maxRefreshesPerDay - used, 0);
}

void UIUpdatesTimer::UpdateButtons() {
  if (!_source) return;
  const int left = RemainingRefreshes();
  _adButton->SetKey(LocString("Master", _labelKey, left, _maxRefreshesPerDay));
  _adButton->Disabler.Set("UIUpdatesTimer", left == 0);
  if (_limitReached) _limitReached->SetActive(left == 0);
  if (_limitReachedLabel && left == 0)
    _limitReachedLabel->Subscribe(LocString("Master", "Tomorrow-n/m", 0, _maxRefreshesPerDay));
}

void UIUpdatesTimer::UpdateTimer() {
  if (!_source) return;
  const bool isDue = _source->TimeUntilUpdate() <= TimeSpan();
  // The flag lets Expired through once per expiry, even if the source stays due for several ticks.
  // It is armed again when the source reports time left.
  if (isDue && !std::exchange(_expired, true)) {
    Expired.RaiseGuarded();
    UpdateButtons();
  }
  if (!isDue) _expired = false;
  // The time is read again because a listener of Expired may have given the source a new one.
  _timer->SetText(ShortCountdownText(_source->TimeUntilUpdate()));
}

Task<> UIUpdatesTimer::Tick() {
  _ticking.Cancel();
  // The previous loop is cancelled above, so enabling twice leaves one running. The loop keeps its
  // own copy of the source, since a later Tick replaces the member.
  const CancelSource own = _ticking = CancelSource::Linked(this);
  do UpdateTimer();
  while (co_await Wait::Seconds(1, own, Clock::Unscaled).Quiet());
}

// Uses up one of today's refreshes whatever `rewarded` says; that flag only decides whether
// analytics are sent.
void UIUpdatesTimer::Refresh(bool rewarded) {
  if (!_source || RemainingRefreshes() == 0) return;
  _source->ForceRefresh();
  _source->Refreshes().Increment(Facade::DateTimeProvider->Now());
  _expired = false;
  if (rewarded) {
    FirebaseAnalyticsProvider::Send(fmt::format("Merchant_Refresh_{}_Rewarded", _source->AnalyticsName()));
    FirebaseAnalyticsProvider::SendRewardedWatched("Merchant_Refresh", _source->AnalyticsName());
  }
  UpdateButtons();
  UpdateTimer();
  Refreshed.RaiseGuarded();
}
