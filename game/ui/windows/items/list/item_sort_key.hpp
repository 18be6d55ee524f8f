// The one order in which lists show items.
#pragma once
#include <string_view>

#include "game/items/views/i_inventory_item.hpp"

// What is worn comes first and money last; in between the locked, then by kind, stars, category and name.
struct ItemSortKey {
  ItemSortKey(Ptr<IInventoryItem> item, int index, bool orderByName);
  friend bool operator<(const ItemSortKey& a, const ItemSortKey& b);

  Ptr<IInventoryItem> Item;
  int Index;  // in the order of gathering, which settles all ties
  bool IsCurrency, IsEquipped, IsLocked;
  bool IsEquipment = false, IsNotConsumable = false, IsNotResource = false, IsNotComponent = false;
  int Stars, CategoryIndex, SortingOrder = 0;
  std::string_view Name;  // of the definition's asset
};
