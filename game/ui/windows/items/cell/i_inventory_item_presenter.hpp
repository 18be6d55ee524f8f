// The interface through which a list uses its cells, both plain ones and a merchant's.
#pragma once
#include "engine/core/event.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item_adapter.hpp"

class SceneObject;

struct ClickedArgs {
  Ref<IInventoryItemPresenter> Presenter;
  Ptr<UIInventoryItemAdapter> Adapter;  // null if the cell was given none
};

class IInventoryItemPresenter {
 public:
  using ClickHandler = Callback<void(ClickedArgs)>;

  virtual ~IInventoryItemPresenter() = default;
  virtual SceneObject& CellObject() const = 0;
  virtual Ptr<IInventoryItem> Item() const = 0;
  virtual const Ptr<UIInventoryItemAdapter>& ItemAdapter() const = 0;
  virtual void Present(Ptr<UIInventoryItemAdapter> adapter, ClickHandler clicked = {},
                       ClickHandler clickedDeselect = {}) = 0;
  virtual void Detach() = 0;  // stops following the item, but leaves its look as it is
};
