/*
 * Binds one entry of a stock to a cell and keeps the cell current while the entry is shown.
 * Present drops the previous item, fills the parts that stay fixed, and subscribes to the
 * selection and the remaining stock; a stock change then leads to UpdateUI, and a selection change
 * to a short animation. Clicks and ad events are only passed on, so buying and granting are up to
 * the listeners.
 */
#include "game/ui/windows/shop/ui_shop_item.hpp"

#include "engine/data/types.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/economy/merchants/merchant_item_to_sell.hpp"
#include "game/economy/shop/price_presenter.hpp"
#include "game/economy/shop/rewarded_ad_button.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"
#include "game/ui/windows/shop/ui_multiple_ad_watch.hpp"

REGISTER_TYPE(UIShopItem);

void UIShopItem::Describe(Fields& f) {
  f("button", _button, Fill::Self);
  f("itemPresenter", _itemPresenter, Fill::Required);
  f("content", _content, Fill::Required);
  f("labels", _labels);
  f("defaultTitleColor", _defaultTitleColor);
  f("selectedTitleColor", _selectedTitleColor);
  f("unavailableTextColor", _unavailableTextColor);
  f("selection", _selection, Fill::Required);
  f("availability", _availability, Fill::Required);
  f("pricePresenter", _pricePresenter);
  f("adWatchRewardedButton", _adWatchRewardedButton);
  f("title", _title, Fill::Required);
  f("availableCount", _availableCount, Fill::Required);
  f("soldOut", _soldOut, Fill::Required);
  f("availableCountContent", _availableCountContent, Fill::Required);
  f("purchaseCountLabel", _purchaseCountLabel);
}

void UIShopItem::OnCreated() {
  _button->Clicked.Add(this, [this] { _clicked({this, _adapter}); });
  // The cell starts in its resting look, without an animation.
  ShowSelection(0);
  if (!_adWatchRewardedButton) return;
  _adWatchRewardedButton->RewardedAdEnded.Add(this, [this] { AdWatched.Raise(); });
  _adWatchRewardedButton->RewardReceived.Add(this, [this] { AdRewardReceived.Raise(); });
}

Ptr<MerchantItemToSellAsInventoryItem> UIShopItem::MerchantItem() const {
  const auto item = Item();
  return item ? item.As<MerchantItemToSellAsInventoryItem>() : nullptr;
}

void UIShopItem::Present(Ptr<UIInventoryItemAdapter> adapter, ClickHandler clicked, ClickHandler) {
  Detach();
  _adapter = std::move(adapter);
  _clicked = std::move(clicked);
  const auto offer = MerchantItem();
  // For an item that isn't a merchant's offer, the adapter and click handler are kept but nothing
  // is drawn or watched.
  if (!offer) return;

  _selectionWatch = _adapter->IsSelected.ValueChanged.Subscribe(
      this, [this](const auto& change) { AnimateSelection(change.NewValue); });
  AnimateSelection(_adapter->IsSelected);
  _itemPresenter->Present(_adapter, _clicked);
  _title->Subscribe(offer->ModifiedName());
  // An offer has either an ad price or a normal one here: Price() is read only when AdWatchesPrice
  // is empty.
  if (_pricePresenter) _pricePresenter->Object().SetActive(!offer->AdWatchesPrice);
  if (_pricePresenter && !offer->AdWatchesPrice) _pricePresenter->Present(*offer->Price(), true);
  if (_adWatchRewardedButton && offer->AdWatchesPrice)
    _adWatchRewardedButton->Initialize({offer->AdWatchesCount(), *offer->AdWatchesPrice});
  if (_purchaseCountLabel) {
    // Count() is null for an item without a quantity. That gives 0 and hides the label, as does a
    // single unit; a pack of 5 shows "x5".
    const int units = offer->Count() ? offer->Count()->Value() : 0;
    _purchaseCountLabel->Object().SetActive(units > 1);
    _purchaseCountLabel->SetText(fmt::format("x{}", units));
  }
  _stockWatch = offer->AvailableCount().ValueChanged.Subscribe(this, [this](const auto&) { UpdateUI(); });
  UpdateUI();
}

// Ends both subscriptions before it lets go of the adapter, so a change in the old item can't
// reach UpdateUI, which needs an offer.
void UIShopItem::Detach() {
  _selectionWatch = nullptr;
  _stockWatch = nullptr;
  if (_adapter) _itemPresenter->Detach();
  _adapter = nullptr;
  _clicked = nullptr;
}

int UIShopItem::Count() const {
  const auto offer = MerchantItem();
  return offer && offer->AdWatchesPrice && offer->AvailableCount() > 0 ? 1 : 0;
}

void UIShopItem::UpdateUI() {
  // There is no null check because Present calls this, and subscribes it, only after it has found
  // an offer.
  const auto offer = MerchantItem();
  const int left = offer->AvailableCount();
  _availableCount->SetText(fmt::format("{}/{}", left, offer->MerchantItemToSell().MaxCount));
  _availability->SetInteractable(left > 0);
  _availableCountContent->SetActive(left > 0);
  _soldOut->Object().SetActive(left <= 0);
  _soldOut->Label().SetTint(_unavailableTextColor);
  if (_adWatchRewardedButton) {
    // The button is blocked under this cell's own key, both for offers with a normal price and for
    // sold-out ones.
    _adWatchRewardedButton->RewardedAdButton().Disabler.Set("UIShopItem", !offer->AdWatchesPrice || left <= 0);
    // Granting the reward may have lowered the ad count, so the bar is drawn again with the stock.
    if (offer->AdWatchesPrice) _adWatchRewardedButton->UpdateUI();
  }
  Updated.RaiseGuarded();
}

void UIShopItem::AnimateSelection(bool selected) {
  constexpr double Seconds = 0.25;
  // The old tween has to stop first, or two would write the same share. The new one starts from
  // the current share, so a deselection at 0.4 fades from 0.4 without a jump.
  Tweens::KillAll(this);
  Tweens::Value(this, _selectionShare, selected ? 1.f : 0.f, Seconds, [this](float share) {
    ShowSelection(share);
  }).On(Clock::Unscaled);
}

// Derives the whole selection look from one number, which it also stores as the start of the next
// tween. At a share of 0.5 the frame is half opaque and the content has a scale of 0.975.
void UIShopItem::ShowSelection(float share) {
  constexpr float ScaleAtRest = 0.95f;
  _selectionShare = share;
  _selection->Object().SetActive(share > 0);
  _selection->SetAlpha(share);
  _content->SetLocalScale(Vec3::One * Lerp(ScaleAtRest, 1, share));
  for (auto label : _labels) label->Label().SetTint(LerpUnclamped(_defaultTitleColor, _selectedTitleColor, share));
}
