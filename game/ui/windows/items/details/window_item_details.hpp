// One item by itself, without buttons, such as a reward or an item that a description lists.
#pragma once
#include "game/ui/kit/windows/korvane_window.hpp"

class IInventoryItem;
class UIItemDetails;

class Window_ItemDetails : public KorvaneWindow {
 public:
  static Task<> Show(Ptr<IInventoryItem> inventoryItem);  // opens the window

  void Initialize(Ptr<IInventoryItem> inventoryItem);
  void Describe(Fields& f) override;

 private:
  Ref<UIItemDetails> _detailsPanel;
};
