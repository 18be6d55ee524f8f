// A cell with a selling price of the item, and whether that is more or less than its base price.
#pragma once
#include "engine/scene/component.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"

class PricePresenter;

class Window_ShopSellingItemPresenter : public Component, public IInventoryItemPresenter {
 public:
  void SetPrice(int price);

  SceneObject& CellObject() const override { return _item->Object(); }  // the item's cell, which takes the focus
  Ptr<IInventoryItem> Item() const override { return _item->Item(); }
  const Ptr<UIInventoryItemAdapter>& ItemAdapter() const override { return _item->ItemAdapter(); }
  void Present(Ptr<UIInventoryItemAdapter> adapter, ClickHandler clicked, ClickHandler clickedDeselect) override {
    _item->Present(std::move(adapter), std::move(clicked), std::move(clickedDeselect));
  }
  void Detach() override { _item->Detach(); }
  void Describe(Fields& f) override;

 private:
  Ref<UIInventoryItem> _item;
  Ref<PricePresenter> _sellPrice;
  Ref<SceneObject> _lowPriceIndicator, _highPriceIndicator;
};
