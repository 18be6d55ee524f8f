/*
 * Asks for a count with a slider and hands it to the awaiting caller through a completion source.
 * Initialize presents the item, sets the slider's range and returns the task; from then on each
 * change of the slider or the wallet recomputes the total price and the state of the buttons.
 * Confirm completes the task with the count, while closing the window otherwise completes it with
 * nullopt. At start-up the window is also installed as the way in which consumables ask for their
 * amount.
 */
#include "game/ui/windows/items/amount/window_select_items_count.hpp"

#include <algorithm>

#include "engine/core/start_up.hpp"
#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "engine/ui/widgets/ui_slider.hpp"
#include "game/economy/merchants/merchant_item_to_sell.hpp"
#include "game/economy/shop/price_presenter.hpp"
#include "game/items/usable/consumable_item.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"
#include "game/ui/windows/items/details/ui_item_details.hpp"
#include "game/ui/windows/shop/ui_shop_item.hpp"

REGISTER_TYPE(Window_SelectItemsCount);

static Task<std::optional<int>> AskHowManyToUse(Ptr<IInventoryItem> item, bool allowMultipleCount) {
  const auto window = co_await WindowManager::OpenWindowAsync(WindowOf<Window_SelectItemsCount>);
  co_return co_await window->Initialize(item, Window_SelectItemsCount::Purpose::Consume, allowMultipleCount);
}

START_UP(BeforeFirstScene, [] { ConsumableItem::PickAmount = &AskHowManyToUse; });

void Window_SelectItemsCount::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("pricePresenter", _pricePresenter, Fill::Required);
  f("purse", _purse, Fill::Required);
  f("crystals", _crystals, Fill::Required);
  f("noPrice", _noPrice, Fill::Required);
  f("inventoryItem", _inventoryItem, Fill::Required);
  f("shopItem", _shopItem, Fill::Required);
  f("slider", _slider, Fill::Required);
  f("minus", _minus, Fill::Required);
  f("plus", _plus, Fill::Required);
  f("confirm", _confirm, Fill::Required);
  f("countLabel", _countLabel, Fill::Required);
  f("title", _title, Fill::Required);
  f("hint", _hint, Fill::Required);
  f("detailsPanel", _detailsPanel, Fill::Child);
}

void Window_SelectItemsCount::OnCreated() {
  KorvaneWindow::OnCreated();
  // Ends the caller's wait when the window closes without an answer; otherwise the awaiting
  // coroutine would never resume.
  Closing.Add(this, [this](WindowBase&) { _completer.TrySet(std::nullopt); });
  _confirm->Clicked.Add(this, &Window_SelectItemsCount::Confirm);
  _slider->SetWholeSteps(true);
  _slider->SetRange(1, 1);
  _slider->Changed.Add(this, &Window_SelectItemsCount::SliderValueChanged);
  // SliderValueChanged disables each of these buttons at its end of the range, so a step from here
  // doesn't leave the range.
  _plus->Clicked.Add(this, [this] { _slider->SetValue(_slider->Value() + 1); });
  _minus->Clicked.Add(this, [this] { _slider->SetValue(_slider->Value() - 1); });
}

Task<Window_SelectItemsCount::Result> Window_SelectItemsCount::Initialize(Ptr<IInventoryItem> item, Purpose purpose,
                                                                          bool allowMultipleCount,
                                                                          std::optional<int> maxAllowed) {
  // Indexed by the value of Purpose, so the order must match the enum. The names also complete the
  // text keys: Sell gives "Amount to Sell" and "Select Amount to Sell".
  static const std::string PurposeNames[]{"Consume", "Purchase", "Sell"};
  _hint->Subscribe(MasterText("Amount to " + PurposeNames[int(purpose)]));

  _item = std::move(item);
  _detailsPanel->Initialize(_item);
  PresentItem();
  // With 12 available and a maxAllowed of 5, most is 5; without maxAllowed it is 12. If either is
  // 0, the outer max still gives 1, so that the range never ends below its start.
  const int available = allowMultipleCount ? Available() : 1;
  const int most = std::max(1, std::min(available, maxAllowed.value_or(available)));
  _title->Subscribe(MasterText("Select Amount to " + PurposeNames[int(purpose)]));
  for (SceneObject* counter :
       {&_hint->Object(), &_countLabel->Object(), &_slider->Object(), &_minus->Object(), &_plus->Object()})
    counter->SetActive(most > 1);  // with a single one there is nothing to choose
  _slider->SetRange(1, float(most));
  _slider->SetInteractable(allowMultipleCount);
  // A new range need not change the slider's value, so the label, price and buttons are brought up
  // to date here by hand.
  SliderValueChanged(_slider->Value());
  // The player may earn the price in the shop panel, which opens above this window.
  Facade::Storage->CurrentCharacterStorage().Wallet.Changed.Add(this, [this] { SliderValueChanged(_slider->Value()); });
  // Nothing renews the completer, so one window answers one question; a second Initialize would
  // return the same task.
  return _completer.Task();
}

void Window_SelectItemsCount::PresentItem() {
  // The cast tells a merchant's offer from other items. An offer gets the shop cell, the price and
  // either the purse or the crystals; an offer without a price falls to the purse. Other items get
  // the plain cell and the object for no price.
  const bool isOffer = bool(_item.As<MerchantItemToSellAsInventoryItem>());
  _pricePresenter->Object().SetActive(isOffer);
  _shopItem->Object().SetActive(isOffer);
  const auto price = _item->Price();
  const bool isForCrystals = price && price->Currency == CurrencyType::Crystal;
  _purse->SetActive(isOffer && !isForCrystals);
  _crystals->SetActive(isOffer && isForCrystals);
  _noPrice->SetActive(!isOffer);
  _inventoryItem->Object().SetActive(!isOffer);

  IInventoryItemPresenter& cell = isOffer ? static_cast<IInventoryItemPresenter&>(*_shopItem) : *_inventoryItem;
  // The handler is empty on purpose: without one, a click on the plain cell would open the item's
  // details, which the panel beside it already shows.
  cell.Present(Make<UIInventoryItemAdapter>(_item), [](ClickedArgs) {});
}

int Window_SelectItemsCount::Available() const {
  // An offer brings its own available count. For other items a null Count() means a single one.
  if (const auto offer = _item.As<MerchantItemToSellAsInventoryItem>()) return offer->AvailableCount();
  return _item->Count() ? _item->Count()->Value() : 1;
}

// The price of one times the slider's value: at 30 each and a slider at 4, the total is 120. It is
// nullopt for an item without a price, and also before Initialize has set the item.
std::optional<CurrencyAmount> Window_SelectItemsCount::TotalPrice() const {
  const auto each = _item ? _item->Price() : std::nullopt;
  return each.transform([this](CurrencyAmount price) { return price * _slider->Value(); });
}

void Window_SelectItemsCount::SliderValueChanged(float count) {
  const auto price = TotalPrice();
  if (price) _pricePresenter->Present(*price, true);
  _countLabel->SetText(std::to_string(int(count)));
  _plus->SetInteractable(count < _slider->Max());
  _minus->SetInteractable(count > _slider->Min());
  // An item without a price can be confirmed whatever the wallet holds.
  _confirm->SetInteractable(!price || Facade::Storage->CurrentCharacterStorage().Wallet.IsEnoughCurrency(*price));
}

void Window_SelectItemsCount::Confirm() {
  const auto price = TotalPrice();
  // If the money doesn't suffice, the window stays open and the task pending, so the player can
  // still choose a smaller count.
  if (price && !Facade::Storage->CurrentCharacterStorage().Wallet.IsEnoughCurrencyWithSignal(*price)) return;
  // Must come before Close, as the first result wins: the Closing handler would otherwise complete
  // the task with nullopt and the count would be lost.
  _completer.TrySet(int(_slider->Value()));
  Close();
}
