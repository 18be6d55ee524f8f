// A merchant's board: a card for each order, and over it the list from which the hero picks what he gives.
#pragma once
#include <vector>

#include "game/ui/kit/windows/korvane_window.hpp"

class IInventoryItem;
class ItemChoiceOverlay;
class MerchantDataOrders;
class UIInventoryItemAdapter;
class UIUpdatesTimer;
class UiScroll;
class Window_ShopOrders_OrderPresenter;

class Window_ShopOrders : public KorvaneWindow {
 public:
  using Row = Window_ShopOrders_OrderPresenter;
  void Initialize(Ptr<MerchantDataOrders> dataOrders);  // before it is opened

  void OnCreated() override;
  void Describe(Fields& f) override;

 protected:
  void InternalBack() override;  // closes the list first

 private:
  Task<> SpawnOrders();
  void SpawnRow(Ptr<MerchantOrder> order);
  void CountAvailableItems();
  void UpdatePresentersAfterSellingItem();
  void PickFor(Row& row);
  void FocusOn(const Row& row);
  void FocusOnOpenFrom(Row& row);  // this order if it is still open, or the next open one
  Task<> Put(Ptr<IInventoryItem> item);

  Ref<ItemChoiceOverlay> _selectionOverlay;
  Ref<Row> _presenterTemplate;
  Ref<UiScroll> _board;
  std::vector<Ref<Transform>> _content;  // its columns
  Ref<UIUpdatesTimer> _updatesTimer;
  Ref<SceneObject> _loading;

  Ptr<MerchantDataOrders> _dataOrders;
  std::vector<Ref<Row>> _presenters;
  Ref<Row> _selectedPresenter;  // the order for which an item is being picked
  CancelSource _spawning;
};
