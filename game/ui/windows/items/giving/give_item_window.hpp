// The base class of the two windows in which the hero hands things over: slots, the list that fills a slot, the button.
#pragma once
#include "game/ui/kit/windows/korvane_window.hpp"
#include "game/ui/windows/items/list/ui_inventory_scroll.hpp"

class ItemChoiceOverlay;
class UIInventoryItem;
class UiButton;

// The player can put the same thing into two slots: that isn't checked.
class GiveItemWindow : public KorvaneWindow {
 public:
  void InternalBack() override;  // closes the list first

  void OnCreated() override;
  void Describe(Fields& f) override;

 protected:
  struct Slot {
    Ref<UIInventoryItem> Cell;
    UIInventoryScroll::Filter Lists, Accepts;
    Ptr<IInventoryItem> Item = nullptr;
  };
  void SetSlots(std::vector<Slot> slots);
  virtual void Give(std::vector<Ptr<IInventoryItem>> items) = 0;  // one for each slot; then the window closes

 private:
  void Present(size_t slot);
  void Select(std::optional<size_t> slot);
  void ListItemsFor(size_t slot);
  void Put(Ptr<IInventoryItem> item);
  void Confirm();

  Ref<ItemChoiceOverlay> _selectionOverlay;
  Ref<UiButton> _confirm;
  std::vector<Slot> _slots;
  std::optional<size_t> _selectedSlot;  // the one that is being filled
};
