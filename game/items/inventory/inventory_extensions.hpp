// Counts the items of a hero and removes them, by the same rules for all callers.
#pragma once
#include <string>
#include <vector>

#include "game/save/schema/items/inventory.hpp"

class IInventoryItem;
class ItemData;

namespace InventoryExtensions {
int GetItemsCount(const Inventory& inventory, const ItemData& itemData);  // including worn and locked ones
bool HasItem(const Inventory& inventory, const ItemData& itemData, int count = 1);
bool Holds(const Inventory& inventory,
           const IInventoryItem& item);  // this very piece, or as many of a stack as are selected
std::vector<Ptr<InventoryItem>> GetItemsFor(const Inventory& inventory, Ref<ItemData> itemData);

// Removes up to `count` items. Pieces that are worn or locked are spared.
void RemoveItems(Inventory& inventory, const ItemData& itemData, int count);

// Removes this very piece, even if it is worn or locked. From a stack it removes SelectedCount, or one if that is null.
void RemoveConcreteItems(Inventory& inventory, const IInventoryItem& item);

void CopyModifiers(const Modifiers& from, Modifiers& to);  // with their rolled values
void CopyTags(const StringTags& from, StringTags& to);
}  // namespace InventoryExtensions
