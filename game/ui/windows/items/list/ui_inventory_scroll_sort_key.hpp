// The one order in which lists show items.
#pragma once
#include <string_view>

#include "game/ui/windows/items/list/ui_inventory_scroll.hpp"

// What is worn comes first and money last; in between the locked, then by kind, stars, category and name.
struct UIInventoryScroll::SortKey {
  SortKey(Ptr<IInventoryItem> item, int index, bool orderByName);
  bool operator<(const SortKey& other) const;

  Ptr<IInventoryItem> Item;
  int Index;  // in the order of gathering, which settles all ties
  bool IsCurrency, IsEquipped, IsLocked;
  bool IsEquipment = false, IsNotConsumable = false, IsNotResource = false, IsNotComponent = false;
  int Stars, CategoryIndex, SortingOrder = 0;
  std::string_view Name;  // of the definition's asset
};
