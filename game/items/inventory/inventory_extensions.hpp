// The one rule for how many of something a hero holds, and for taking it away.
#pragma once
#include <string>
#include <vector>

#include "game/save/schema/items/inventory.hpp"

class IInventoryItem;
class ItemData;

namespace InventoryExtensions {
int GetItemsCount(const Inventory& inventory, const ItemData& itemData);  // worn and locked ones too
bool HasItem(const Inventory& inventory, const ItemData& itemData, int count = 1);
bool Holds(const Inventory& inventory,
           const IInventoryItem& item);  // just this piece, or all of a stack that is selected
std::vector<Ptr<InventoryItem>> GetItemsFor(const Inventory& inventory, Ref<ItemData> itemData);

// As many as there are, up to `count`. What is worn or locked is spared.
void RemoveItems(Inventory& inventory, const ItemData& itemData, int count);

// Just this piece, even if it is worn or locked. Of a stack its SelectedCount, else one.
void RemoveConcreteItems(Inventory& inventory, const IInventoryItem& item);

void CopyModifiers(const Modifiers& from, Modifiers& to);  // with what was rolled for them
void CopyTags(const StringTags& from, StringTags& to);
}  // namespace InventoryExtensions
