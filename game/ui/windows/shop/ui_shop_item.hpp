// The cell that shows one entry of a stock: the thing, its price, and how many are left. Its look is the preset
// "shop-item".
#pragma once
#include <vector>

#include "engine/math/color.hpp"
#include "engine/scene/component.hpp"
#include "game/ui/kit/widgets/ui_alert.hpp"
#include "game/ui/windows/items/cell/i_inventory_item_presenter.hpp"

class MerchantItemToSellAsInventoryItem;
class PricePresenter;
class UIInventoryItem;
class UILocalizedLabel;
class UIMultipleAdWatch;
class UiButton;
class UiGroup;

class UIShopItem : public Component, public IInventoryItemPresenter, public IAlertSource {
 public:
  void Present(Ptr<UIInventoryItemAdapter> adapter, ClickHandler clicked = {},
               ClickHandler clickedDeselect = {}) override;
  void Detach() override;
  SceneObject& CellObject() const override { return Object(); }
  Ptr<IInventoryItem> Item() const override { return _adapter ? _adapter->Item : nullptr; }
  const Ptr<UIInventoryItemAdapter>& ItemAdapter() const override { return _adapter; }
  Ptr<MerchantItemToSellAsInventoryItem> MerchantItem() const;  // null if the cell shows something else

  int Count() const override;  // 1 while the item can be had for ads
  Event<> AdWatched;           // after each ad for the item
  Event<> AdRewardReceived;    // after the last ad: the listener gives the item to the hero

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void UpdateUI();
  void AnimateSelection(bool selected);
  void ShowSelection(float share);  // from 0, not selected, to 1

  Ref<UiButton> _button;
  Ref<UIInventoryItem> _itemPresenter;
  Ref<Transform> _content;
  std::vector<Ref<UILocalizedLabel>> _labels;
  Color _defaultTitleColor = Color::White, _selectedTitleColor = Color::White, _unavailableTextColor{1, 0, 0, 1};
  Ref<UiGroup> _selection, _availability;
  Ref<PricePresenter> _pricePresenter;
  Ref<UIMultipleAdWatch> _adWatchRewardedButton;
  Ref<UILocalizedLabel> _title, _availableCount, _soldOut, _purchaseCountLabel;
  Ref<SceneObject> _availableCountContent;

  Ptr<UIInventoryItemAdapter> _adapter;
  ClickHandler _clicked;
  Subscription _selectionWatch, _stockWatch;
  float _selectionShare = 0;
};
