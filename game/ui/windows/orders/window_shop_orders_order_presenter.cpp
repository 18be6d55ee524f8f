/*
 * Draws one order as a card: what is asked for, what the player has picked for it, its price and
 * its state. Initialize draws the request once; after that, changes to the picked item go through
 * SetItem, which redraws the buttons, hints, cell, price and size. The card raises events for
 * picking, delivery and replacement and leaves the reaction to its listeners. ValidateSelectedItem
 * must follow whatever may have changed the bag, because the picked item is only a reference to
 * something held there.
 */
#include "game/ui/windows/orders/window_shop_orders_order_presenter.hpp"

#include <algorithm>

#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/layout/ui_layout_element.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/economy/orders/merchant_data_orders.hpp"
#include "game/economy/orders/merchant_order.hpp"
#include "game/economy/orders/order_deals.hpp"
#include "game/economy/shop/price_presenter.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/quests/merchant_order_quest_data.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/tooltip.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"
#include "game/ui/windows/orders/ui_shop_order_reroll_button.hpp"

REGISTER_TYPE(Window_ShopOrders_OrderPresenter);

void Window_ShopOrders_OrderPresenter::Describe(Fields& f) {
  f("item", _item, Fill::Required);
  f("sellPrice", _sellPrice, Fill::Required);
  f("tooltip", _tooltip, Fill::Required);
  f("button", _button, Fill::Required);
  f("layoutElement", _layoutElement, Fill::Child);
  f("itemDataName", _itemDataName, Fill::Required);
  f("requiredCount", _requiredCount, Fill::Required);
  f("itemImage", _itemImage, Fill::Required);
  f("styleColorGradient", _styleColorGradient, Fill::Required);
  f("rarityStars", _rarityStars, Fill::Required);
  f("rarityStarsEmpty", _rarityStarsEmpty, Fill::Required);
  f("rarityStarsPlus", _rarityStarsPlus, Fill::Required);
  f("levelLabel", _levelLabel, Fill::Required);
  f("entriesHolder", _entriesHolder, Fill::Required);
  f("itemCategory", _itemCategory, Fill::Required);
  f("entryTemplate", _entryTemplate, Fill::Required);
  f("lineDelimiter", _lineDelimiter, Fill::Required);
  f("minHeight", _minHeight);
  f("entryHeight", _entryHeight);
  f("lineDelimiterHeight", _lineDelimiterHeight);
  f("extraHeight", _extraHeight);
  f("complete", _complete, Fill::Required);
  f("hint", _hint, Fill::Required);
  f("validationError", _validationError, Fill::Required);
  f("boughtHint", _boughtHint, Fill::Required);
  f("closedOverlay", _closedOverlay, Fill::Required);
  f("accept", _accept, Fill::Required);
  f("showOnMap", _showOnMap, Fill::Required);
  f("acceptContent", _acceptContent, Fill::Required);
  f("acceptedContent", _acceptedContent, Fill::Required);
  f("reroll", _reroll, Fill::Required);
  f("openGroup", _openGroup, Fill::Required);
}

void Window_ShopOrders_OrderPresenter::OnCreated() {
  _button->Clicked.Add(this, [this] { _tooltip->Show(); });
  // Passes the event on with the card as its argument, so that listeners know which order was
  // replaced.
  _reroll->Rerolled.Add(this, [this] { Rerolled.RaiseGuarded(*this); });
  _complete->Clicked.Add(this, &Row::Deliver);
  _accept->Clicked.Add(this, &Row::Accept);
  _showOnMap->Clicked.Add(this, &Row::ShowOnMap);
}

void Window_ShopOrders_OrderPresenter::Initialize(Ptr<MerchantOrder> order, bool isAtBoard) {
  _order = std::move(order);
  _isAtBoard = isAtBoard;
  // A card can be given another order, so the watch on the former one ends here. Without a cache
  // there is nothing to watch, and the overlay keeps the state set below.
  _completedWatch.reset();
  if (_order->Cache)
    _completedWatch = _order->Cache->Completed.ValueChanged.Subscribe(this, [this](const auto&) { ShowWhetherOpen(); });
  ShowWhetherOpen();
  _reroll->Initialize(_order);
  ShowWanted();
  // Clears an item picked for a former order and draws the rest of the card, including its size,
  // which depends on the order set above.
  SetItem(nullptr);
}

void Window_ShopOrders_OrderPresenter::ShowWhetherOpen() {
  _closedOverlay->SetActive(_order->IsCompleted());
  _openGroup->SetInteractable(!_order->IsCompleted());
}

// What is asked for

void Window_ShopOrders_OrderPresenter::ShowWanted() {
  ShowStars();
  _levelLabel->Object().SetActive(_order->MinimumLevel.has_value());
  if (_order->MinimumLevel) _levelLabel->Subscribe(LocString("Master", "Lv. {0} +", *_order->MinimumLevel));

  _styleColorGradient->SetEnabled(bool(_order->Style));
  if (_order->Style) {
    Color tint = _order->Style->BackgroundColor();
    // The background colour is drawn at twice its opacity, so an alpha of 0.25 becomes 0.5.
    tint.A *= 2;
    _styleColorGradient->SetTint(tint);
  }

  // The category of a particular item wins over the one stored in the order. If both are None, the
  // label is hidden.
  auto category = _order->ItemData ? _order->ItemData->ItemCategory() : ItemCategory::None;
  if (category == ItemCategory::None) category = _order->ItemCategory.value_or(ItemCategory::None);
  _itemCategory->Object().SetActive(category != ItemCategory::None);
  const LocString kind = category.DisplayName();
  _itemCategory->Subscribe(_order->Style ? LocString("Master", "kind-of-tier", kind, _order->Style->StyleName())
                                         : kind);
  UpdateItemImage();
  ShowLines();
}

void Window_ShopOrders_OrderPresenter::ShowStars() {
  const bool asksForStars = _order->RarityStars || _order->ItemData;
  // A star count in the order wins over the stars of the particular item. If the order has
  // neither, the empty mark is shown in place of the stars.
  const int stars = _order->RarityStars.value_or(_order->ItemData ? _order->ItemData->Stars() : 0);
  _rarityStars->Object().SetActive(asksForStars);
  _rarityStarsEmpty->SetActive(!asksForStars);
  _rarityStarsPlus->SetActive(asksForStars && _order->RarityStarsPlus);
  const auto signs = _rarityStars->Children();
  // With 3 stars, signs 0, 1 and 2 are active and the rest are not.
  for (size_t i = 0; i < signs.size(); ++i) signs[i]->Object().SetActive(int(i) < stars);
}

void Window_ShopOrders_OrderPresenter::ShowLines() {
  TransformExtensions::DestroyAllChild(*_entriesHolder);
  for (auto damage : _order->Damages) AddLine({"Master", Name(fmt::format("damage-type-{}", damage.Guid()))});
  // The delimiter depends on the modifiers alone, as it does in UpdateSize. The two must agree, or
  // the height won't fit the lines.
  if (!_order->Modifiers.empty()) Clone(*_lineDelimiter, Place::Under(*_entriesHolder)).SetActive(true);
  for (auto& modifier : _order->Modifiers) AddLine(modifier);
}

void Window_ShopOrders_OrderPresenter::AddLine(const LocString& text) {
  auto& line = Clone(*_entryTemplate, Place::Under(*_entriesHolder));
  line.Object().SetActive(true);
  line.Subscribe(text);
}

void Window_ShopOrders_OrderPresenter::UpdateItemImage() {
  // Hidden until the new icon has loaded, so that a former order's picture isn't seen meanwhile.
  _itemImage->Object().SetActive(false);
  _itemDataName->Object().SetActive(bool(_order->ItemData));
  if (!_order->ItemData) return;
  _itemDataName->Subscribe(_order->ItemData->Name());
  ShowIcon().Detach();
}

Task<> Window_ShopOrders_OrderPresenter::ShowIcon() {
  // Held locally to keep the order alive during the load and to notice if the card has been given
  // another one.
  const auto order = _order;
  const auto icon = co_await order->ItemData->LoadIcon();
  if (!Alive() || order != _order) co_return;
  _itemImage->Show(icon);
  // If an item was picked during the load, its cell is shown and the icon stays hidden.
  _itemImage->Object().SetActive(!_picked);
}

// What is given

SceneObject& Window_ShopOrders_OrderPresenter::NextControl() const {
  // The complete button is active only while a valid item is picked. Until then the next step is
  // the item cell.
  return _complete->Object().ActiveSelf() ? _complete->Object() : _item->Object();
}

void Window_ShopOrders_OrderPresenter::SetItem(Ptr<IInventoryItem> item) {
  _picked = std::move(item);
  // There are three cases: nothing picked, an item that was bought and is refused, and a valid
  // one. Only the last can be delivered; a refused item stays in the cell with the error beside
  // it.
  const bool isRefused = _picked && OrderDeals::IsBought(*_picked), isValid = _picked && !isRefused;
  _complete->Object().SetActive(isValid);
  _hint->SetActive(!_picked && _isAtBoard && !_order->IsCompleted());
  _validationError->SetActive(isRefused);
  _boughtHint->SetActive(isRefused);
  ShowPicked();
  ShowProgress();
}

void Window_ShopOrders_OrderPresenter::ShowPicked() {
  const auto adapter = Make<UIInventoryItemAdapter>(_picked);
  adapter->IsSelected = adapter->MultiSelectionEnabled = bool(_picked);
  // The first callback asks the listeners to pick an item for this card, and the second clears the
  // present one.
  _item->Present(adapter, {this, [this](ClickedArgs) { Clicked.RaiseGuarded(*this); }},
                 {this, [this](ClickedArgs) { SetItem(nullptr); }});
  // The icon gives way to the picked item and returns when that is cleared, provided it has
  // loaded.
  _itemImage->Object().SetActive(!_picked && _itemImage->Shown());
}

void Window_ShopOrders_OrderPresenter::ShowProgress() {
  _acceptContent->SetActive(!_picked && _order->CanAccept() && !_order->IsAccepted());
  _acceptedContent->SetActive(_order->IsAccepted());
  _sellPrice->Sign = !_picked;
  // With nothing picked, the order is asked for its price without an item.
  _sellPrice->Present({CurrencyType::Gold, _order->GetPrice(_picked)}, false);

  const auto left = _order->RemainingRequiredCount();
  _requiredCount->Object().SetActive(left.has_value());
  // The first number is what is still missing: an order for 10 with 7 given reads "3/10".
  if (left) _requiredCount->Subscribe(LocString("Master", "{0}/{1}", *left, *_order->RequiredCount));
  Updated.RaiseGuarded();
  // Comes last, because the height depends on which of the two accept blocks were made active
  // above.
  UpdateSize();
}

void Window_ShopOrders_OrderPresenter::UpdateSize() {
  const int lines = int(_order->Damages.size() + _order->Modifiers.size());
  const bool hasExtra = _acceptContent->ActiveSelf() || _acceptedContent->ActiveSelf();
  // For instance, with a minimum of 100, entries of 20, a delimiter of 10 and an extra of 30, an
  // order with two damages, one modifier and an accept block is 100 + 60 + 10 + 30 = 200 high.
  const int height = _minHeight + lines * _entryHeight + (_order->Modifiers.empty() ? 0 : _lineDelimiterHeight) +
                     (hasExtra ? _extraHeight : 0);
  _layoutElement->SetMin({-1, float(height)});
  _layoutElement->SetPreferred({-1, float(height)});
}

void Window_ShopOrders_OrderPresenter::ValidateSelectedItem() {
  const Inventory& bag = Facade::Storage->CurrentCharacterStorage().Inventory;
  const auto selected = _picked ? _picked->SelectedCount() : nullptr;
  // Lowers the chosen amount to what the order still needs and what is held: 8 chosen, 5 needed
  // and 6 held give 5. An order without a count sets no bound of its own. The amount is never
  // raised.
  if (selected) {
    const int held = _picked->Count() ? _picked->Count()->Value() : selected->Value();
    *selected = std::min({selected->Value(), _order->RemainingRequiredCount().value_or(selected->Value()), held});
  }
  // The item is dropped if the bag no longer holds it or if the lowered amount is below 1.
  const bool isGone = _picked && (!InventoryExtensions::Holds(bag, *_picked) || (selected && *selected < 1));
  // Called even when the item stays, because the price, the count and the buttons may have
  // changed.
  SetItem(isGone ? nullptr : _picked);
}

void Window_ShopOrders_OrderPresenter::CalculateAvailableItemsCount(const std::vector<Ptr<IInventoryItem>>& items) {
  // Bought items are left out because SetItem would refuse them.
  _availableItemsCount = int(std::ranges::count_if(
      items, [&](auto& item) { return _order->IsMatches(*item) && !OrderDeals::IsBought(*item); }));
  Updated.RaiseGuarded();
}

int Window_ShopOrders_OrderPresenter::Count() const {
  // The alert goes out once an item is picked or the order is completed, and is 0 before
  // Initialize.
  return _picked || !_order || _order->IsCompleted() ? 0 : _availableItemsCount;
}

// Its buttons

void Window_ShopOrders_OrderPresenter::Accept() {
  OrderDeals::Accept(*_order);
  ShowProgress();
}

void Window_ShopOrders_OrderPresenter::Deliver() {
  const bool isTaken = _picked && OrderDeals::Deliver(*_order, *_picked);
  // Runs whether or not the delivery succeeded, and before the event, so that listeners find the
  // card up to date.
  ValidateSelectedItem();
  if (isTaken) CompletedClicked.RaiseGuarded(*this);
}

void Window_ShopOrders_OrderPresenter::ShowOnMap() {
  // The order may have no quest in the cache, or one of another type; then the press does nothing.
  // A quest that is found must have at least one subquest, and the first is located.
  const auto* quest = Facade::QuestsManager->QuestsPerStoreCache().Find(_order->QuestCombinedGuid());
  const auto shown = quest ? quest->As<MerchantOrderQuestData>() : nullptr;
  if (shown) shown->SubQuests().front()->LocateOnMap().Detach();
}
