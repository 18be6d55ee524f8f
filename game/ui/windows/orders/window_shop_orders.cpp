/*
 * Fills a merchant's board with order cards and leads the player from a card to an item and back.
 * Opening the window, the updates timer and a replaced order rebuild the board, one card a frame.
 * A press on a card remembers it in _selectedPresenter and opens the choice list; Put then gives
 * the chosen item to that card, after asking for an amount if it is stackable. After a delivery
 * the other cards are checked again, since they may have picked the same item.
 */
#include "game/ui/windows/orders/window_shop_orders.hpp"

#include "engine/core/wait.hpp"
#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/widgets/ui_scroll.hpp"
#include "game/core/stable_sort.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/economy/orders/merchant_data_orders.hpp"
#include "game/economy/orders/merchant_order.hpp"
#include "game/items/definitions/stackable_item.hpp"
#include "game/items/inventory/errand_mark.hpp"
#include "game/items/views/store_item_as_inventory_item.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/scheduler.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/items/amount/window_select_items_count.hpp"
#include "game/ui/windows/items/bench/item_choice_overlay.hpp"
#include "game/ui/windows/items/item_flags.hpp"
#include "game/ui/windows/orders/window_shop_orders_order_presenter.hpp"
#include "game/ui/windows/shop/ui_updates_timer.hpp"
#include "game/ui/windows/shop/window_shop_selling_item_presenter.hpp"

REGISTER_TYPE(Window_ShopOrders);

void Window_ShopOrders::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("selectionOverlay", _selectionOverlay, Fill::Child);
  f("presenterTemplate", _presenterTemplate, Fill::Required);
  f("board", _board, Fill::Required);
  f("content", _content, Fill::Required);
  f("updatesTimer", _updatesTimer, Fill::Child);
  f("loading", _loading, Fill::Required);
}

void Window_ShopOrders::OnCreated() {
  KorvaneWindow::OnCreated();
  // The parameter pack lets one handler serve events with different arguments.
  const auto rebuild = [this](const auto&...) { SpawnOrders().Detach(); };
  Opening.Add(this, rebuild);
  _updatesTimer->Expired.Add(this, rebuild);
  _updatesTimer->Refreshed.Add(this, rebuild);
  _selectionOverlay->Chosen.Add(this, &Window_ShopOrders::Put);
  // Cells of another type have no price to show and are left as they are.
  _selectionOverlay->Choices().ItemBinding.Add(this, [](IInventoryItemPresenter& cell) {
    if (auto* priced = As<Window_ShopSellingItemPresenter>(&cell)) priced->SetPrice(cell.Item()->BasePriceToSell());
  });
  _selectionOverlay->Hidden.Add(this, [this] {
    if (_selectedPresenter) FocusOn(*_selectedPresenter);
  });
}

void Window_ShopOrders::Initialize(Ptr<MerchantDataOrders> dataOrders) {
  _dataOrders = std::move(dataOrders);
  _dataOrders->GatherOrders().Detach();  // begins the day whose end the timer counts down to
  _updatesTimer->Initialize(_dataOrders, "Refresh-n/m");
}

void Window_ShopOrders::InternalBack() {
  // Back on the list returns true if it has dealt with the request; otherwise the window handles
  // it.
  if (!_selectionOverlay->Back()) KorvaneWindow::InternalBack();
}

// The cards

// Adds one card a frame. A newer call ends this one.
Task<> Window_ShopOrders::SpawnOrders() {
  if (!_dataOrders) co_return;
  _spawning.Cancel();
  // The local copy matters: a newer call cancels this source and puts its own in _spawning, while
  // this call goes on waiting on the cancelled one.
  const CancelSource own = _spawning = CancelSource::Linked(this);
  // The list closes first, because the card it was opened for is about to be destroyed.
  _selectionOverlay->Back();
  _loading->SetActive(true);
  _presenters.clear();
  for (auto column : _content) TransformExtensions::DestroyAllChild(*column);

  // This wait doesn't watch the source. A call replaced meanwhile stops at its next NextFrame,
  // before it adds a card.
  std::vector<Ptr<MerchantOrder>> orders = co_await _dataOrders->GatherOrders();
  // Completed orders go last and the rest keep their order: done A, open B, done C, open D become
  // B, D, A, C.
  StableSortBy(orders, [](auto& order) { return order->IsCompleted(); });
  for (auto& order : orders) {
    co_await Wait::NextFrame(own);
    SpawnRow(order);
  }
  // This wait also stops a replaced call from hiding the loading sign of the newer one, even when
  // there are no orders.
  co_await Wait::NextFrame(own);
  CountAvailableItems();
  _loading->SetActive(false);
}

void Window_ShopOrders::SpawnRow(Ptr<MerchantOrder> order) {
  // Cards are dealt to the columns in turn: with two columns, cards 0, 2 and 4 go to the first, 1
  // and 3 to the second. There must be at least one column.
  const auto column = _content[_presenters.size() % _content.size()];
  Row& row = Clone(*_presenterTemplate, Place::Under(*column));
  // The name is set before the order is moved into the card below.
  row.Object().Name = "order-" + order->OrderGuid;
  row.Initialize(std::move(order), true);
  row.Clicked.Add(this, &Window_ShopOrders::PickFor);
  row.CompletedClicked.Add(this, [this](Row& served) {
    Scheduler::Schedule(this, &Window_ShopOrders::UpdatePresentersAfterSellingItem);
    FocusOnOpenFrom(served);
  });
  row.Rerolled.Add(this, [this](Row&) { SpawnOrders().Detach(); });
  if (_presenters.empty()) FocusOn(row);
  _presenters.push_back(&row);
}

void Window_ShopOrders::CountAvailableItems() {
  // The items are fetched once and shared by all the cards.
  const auto items = _selectionOverlay->Choices().ItemsOf(ItemCategory::Any);
  for (auto row : _presenters)
    if (!row->Order().IsCompleted()) row->CalculateAvailableItemsCount(items);
}

void Window_ShopOrders::UpdatePresentersAfterSellingItem() {
  // Validation comes before the count, as it may drop a picked item that is gone.
  for (auto row : _presenters)
    if (!row->Order().IsCompleted()) row->ValidateSelectedItem();
  CountAvailableItems();
}

// Picking an item for an order

static bool CanBeGiven(const MerchantOrder& order, const IInventoryItem& item) {
  // An equipped item is refused unless the order counts it as its own generated item.
  const bool isSpare = !ItemFlags::IsEquipped(item) || order.IsOwnGeneratedItem(item);
  return isSpare && !IsPromised(item) && !ItemFlags::IsLocked(item) && !item.IsCorrupted() &&
         !ItemFlags::IsCursed(item);
}

void Window_ShopOrders::PickFor(Row& row) {
  // The filters hold the order and not the card, which a rebuild can destroy while the list is
  // open.
  const Ptr<const MerchantOrder> order = &row.Order();
  _selectedPresenter = &row;
  // Lists tests whether an item fits the order, and Accepts whether the hero may part with it.
  _selectionOverlay->Show({.Lists = {this, [order](IInventoryItem& item) { return order->IsMatches(item); }},
                           .Accepts = {this, [order](IInventoryItem& item) { return CanBeGiven(*order, item); }},
                           .ChooseLabel = "Confirm"});
}

Task<> Window_ShopOrders::Put(Ptr<IInventoryItem> item) {
  // Kept locally, since another card may be selected during the waits below. The Ref is tested
  // again after them.
  const Ref<Row> row = _selectedPresenter;
  if (!item || !row) co_return;
  if (!item->Data<StackableItem>()) {
    row->SetItem(item);
    co_return;
  }
  // The picker is offered what the order still lacks, such as 5, or 1 if the order has no count.
  const int wanted = row->Order().RemainingRequiredCount().value_or(1);
  const auto picker = co_await WindowManager::OpenWindowAsync(WindowOf<Window_SelectItemsCount>);
  const auto count = co_await picker->Initialize(item, Window_SelectItemsCount::Purpose::Sell, true, wanted);
  const auto stack = item.As<StoreItemAsInventoryItem>();
  // The choice may have been cancelled, the card destroyed by a rebuild, or the item may not come
  // from the store.
  if (!count || !row || !stack) co_return;
  const auto some = StoreItemAsInventoryItem::GetOrCreate(&stack->Item(), true);
  *some->SelectedCount() = *count;
  row->SetItem(some);
  FocusOn(*row);
}

// Scrolls to the order, and focuses its next control now or when the window above has closed.
void Window_ShopOrders::FocusOn(const Row& row) {
  _board->ScrollTo(static_cast<UiRect&>(row.Tf()));
  WindowFocus::Offer(&row.NextControl());
}

// Moves the focus to this order if it is still open, to the next open one, or to the close button. Otherwise it would
// go to the nearest control, which may be a button that plays an ad, and a second press would hit that.
void Window_ShopOrders::FocusOnOpenFrom(Row& row) {
  const auto isOpen = [](const Ref<Row>& one) { return !one->Order().IsCompleted(); };
  const auto own = std::ranges::find(_presenters, Ref<Row>(&row));
  // The search runs from this card to the end, then over the whole list. If card 2 of 0 to 3 was
  // just completed, 3 is tried first, then 0 and 1.
  auto next = std::find_if(own, _presenters.end(), isOpen);
  if (next == _presenters.end()) next = std::ranges::find_if(_presenters, isOpen);
  if (next != _presenters.end()) {
    FocusOn(**next);
    return;
  }
  WindowFocus::Offer(&CloseButton()->Object());
}
