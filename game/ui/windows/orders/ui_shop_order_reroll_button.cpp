/*
 * Offers to replace an order once an ad has been watched. The button is visible while the board
 * allows this order to be replaced, and is disabled when the day's limit is used up. Acceptance
 * and completion of the order refresh it, and a finished replacement is announced through
 * Rerolled.
 */
#include "game/ui/windows/orders/ui_shop_order_reroll_button.hpp"

#include <algorithm>

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/economy/orders/merchant_data_orders.hpp"
#include "game/economy/orders/merchant_order.hpp"
#include "game/economy/shop/rewarded_ad_button.hpp"
#include "game/services/facade.hpp"
#include "game/services/time/date_time_provider.hpp"

REGISTER_TYPE(UIShopOrderRerollButton);

void UIShopOrderRerollButton::Describe(Fields& f) {
  f("adButton", _adButton, Fill::Required);
  f("adCountLabel", _adCountLabel, Fill::Required);
  f("limitReached", _limitReached);
  f("maxRerollsPerDay", _maxRerollsPerDay);
}

void UIShopOrderRerollButton::OnCreated() {
  _adButton->RewardReceived.Add(this, [this] { Reroll(true); });
}

void UIShopOrderRerollButton::Initialize(Ptr<MerchantOrder> order) {
  _order = std::move(order);
  // The card can be given another order, so the watches on the former one are dropped first. An
  // order without a cache gets none.
  _orderWatch.clear();
  if (_order->Cache)
    for (auto* state : {&_order->Cache->IsAccepted, &_order->Cache->Completed})
      _orderWatch.push_back(state->ValueChanged.Subscribe(this, [this](const auto&) { UpdateUI(); }));
  UpdateUI();
}

int UIShopOrderRerollButton::RemainingRerolls() const {
  // Replacements are counted per board, so its orders share the limit. With a limit of 3 and 4
  // counted, the result is 0 and not -1.
  return std::max(_maxRerollsPerDay - _order->Board->Rerolls().CountFor(Facade::DateTimeProvider->Now()), 0);
}

void UIShopOrderRerollButton::UpdateUI() {
  const bool isPossible = _order->Board->CanReroll(*_order);
  Object().SetActive(isPossible);
  if (!isPossible) return;
  const int left = RemainingRerolls();
  _adCountLabel->SetText(std::to_string(left));
  _adButton->Disabler.Set("UIShopOrderRerollButton", left == 0);
  if (_limitReached) _limitReached->SetActive(left == 0);
}

void UIShopOrderRerollButton::Reroll(bool rewarded) {
  // Checked again, because the order or the count may have changed while the ad was playing.
  if (!_order || !_order->Board->CanReroll(*_order) || RemainingRerolls() == 0) return;
  _order->Board->RerollSlot(*_order);
  _order->Board->Rerolls().Increment(Facade::DateTimeProvider->Now());
  if (rewarded) {
    FirebaseAnalyticsProvider::Send("MerchantOrder_Reroll_Rewarded");
    FirebaseAnalyticsProvider::SendRewardedWatched("MerchantOrder_Reroll");
  }
  Rerolled.RaiseGuarded();
}
