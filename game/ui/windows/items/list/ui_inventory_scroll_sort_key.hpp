// The sort key of the items in a UIInventoryScroll.
#pragma once
#include <string_view>

#include "game/ui/windows/items/list/ui_inventory_scroll.hpp"

// Equipped items come first, then locked ones, then all others. Within these groups, items are sorted by kind, stars,
// category, SortingOrder and name. Money comes last.
struct UIInventoryScroll::SortKey {
  SortKey(Ptr<IInventoryItem> item, int index, bool orderByName);
  bool operator<(const SortKey& other) const;

  Ptr<IInventoryItem> Item;
  int Index;  // the item's place before sorting, which breaks ties
  bool IsCurrency, IsEquipped, IsLocked;
  bool IsEquipment = false, IsNotConsumable = false, IsNotResource = false, IsNotComponent = false;
  int Stars, CategoryIndex, SortingOrder = 0;
  std::string_view Name;  // of the definition's asset
};
