/*
 * Counts, finds and removes a hero's items, by a rule that depends on the data: what stacks is one
 * record with a Count, anything else is a record per piece, in Equipment or in Other. RemoveItems
 * takes whichever pieces are free, while RemoveConcreteItems goes for the given record and also
 * clears the slot that wears it.
 */
#include "game/items/inventory/inventory_extensions.hpp"

#include "game/items/definitions/stackable_item.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/inventory/storage_master_transfer.hpp"
#include "game/items/views/store_item_as_inventory_item.hpp"

namespace {
bool Stacks(const ItemData& data) { return As<const StackableItem>(&data); }

// Where items of this kind are kept, if they don't stack.
const PropertiesContainer& PiecesOf(const Inventory& inventory, const ItemData& data) {
  if (As<const EquipmentData>(&data)) return inventory.Equipment;
  return inventory.Other;
}

// Counting and removing look at this stack alone, so they rely on there being one stack per kind.
InventoryItemStackable* FirstStack(const Inventory& inventory, const ItemData& data) {
  for (auto& stack : inventory.Stackables.Items())
    if (stack.DataGuid == data.Guid()) return &stack;
  return nullptr;
}

EquipmentSlot* SlotWearing(const Inventory& inventory, std::string_view key) {
  for (auto& slot : inventory.Slots.Items())
    if (slot.IsEquipped(key)) return &slot;
  return nullptr;
}
}  // namespace

int InventoryExtensions::GetItemsCount(const Inventory& inventory, const ItemData& itemData) {
  if (Stacks(itemData)) {
    const auto* stack = FirstStack(inventory, itemData);
    return stack ? stack->Count.Value() : 0;
  }
  int count = 0;
  for (auto& piece : PiecesOf(inventory, itemData).ShallowQuery<InventoryItem>())
    count += piece.DataGuid == itemData.Guid();
  return count;
}

bool InventoryExtensions::HasItem(const Inventory& inventory, const ItemData& itemData, int count) {
  // A count of 0 is met even by an empty inventory.
  return GetItemsCount(inventory, itemData) >= count;
}

bool InventoryExtensions::Holds(const Inventory& inventory, const IInventoryItem& item) {
  const auto data = item.Data();
  if (!data) return false;
  // Looks for the piece's own Guid, so another piece of the same kind doesn't pass for it.
  if (!Stacks(*data)) return PiecesOf(inventory, *data).Find(item.Guid());
  const auto selected = item.SelectedCount();
  return HasItem(inventory, *data, selected ? selected->Value() : 1);
}

std::vector<Ptr<InventoryItem>> InventoryExtensions::GetItemsFor(const Inventory& inventory, Ref<ItemData> itemData) {
  std::vector<Ptr<InventoryItem>> records;
  if (!itemData) return records;
  // Searches all three collections instead of choosing one by the data. The results point to the
  // inventory's own records, so a change to one changes the inventory.
  const PropertiesContainer* collections[] = {&inventory.Equipment, &inventory.Stackables, &inventory.Other};
  for (auto* collection : collections)
    for (auto& record : collection->ShallowQuery<InventoryItem>())
      if (record.DataGuid == itemData->Guid()) records.push_back(&record);
  return records;
}

void InventoryExtensions::RemoveItems(Inventory& inventory, const ItemData& itemData, int count) {
  if (count < 0) return;  // a negative count must not add items
  if (Stacks(itemData)) {
    const Ptr<InventoryItemStackable> stack = FirstStack(inventory, itemData);
    if (!stack) return;
    stack->Count -= count;
    // Taking 5 from a stack of 3 leaves -2, so the record goes at anything below 1 and not just at
    // 0.
    if (stack->Count < 1) inventory.Stackables.Remove(*stack);
    return;
  }
  for (auto& piece : PiecesOf(inventory, itemData).ShallowQuery<InventoryItem>()) {
    if (count < 1) return;
    if (piece.DataGuid != itemData.Guid()) continue;
    // Spared pieces don't lower the count, so fewer may go than asked: of four pieces with two
    // worn, a request for three removes two.
    if (StorageMasterTransfer::IsLocked(&inventory.LockedItems, piece.Key()) || SlotWearing(inventory, piece.Key()))
      continue;
    piece.Parent()->Remove(piece);
    --count;
  }
}

void InventoryExtensions::RemoveConcreteItems(Inventory& inventory, const IInventoryItem& item) {
  const auto data = item.Data();
  if (!data) return;
  auto* stored = As<const StoreItemAsInventoryItem>(&item);
  // Without a stored record behind the item, or if it stacks, there is no single piece to take
  // out. Removal then goes by kind, and RemoveItems spares worn and locked pieces.
  if (!stored || Stacks(*data)) {
    const auto selected = item.SelectedCount();
    RemoveItems(inventory, *data, selected ? selected->Value() : 1);
    return;
  }
  InventoryItem& record = stored->Item();
  if (auto* collection = record.Parent()) collection->Remove(record);
  // The slot knows its item by key and would go on naming the removed piece if it weren't reset.
  if (auto* slot = SlotWearing(inventory, record.Key())) slot->GetSlotAt(0).RestoreToDefaultValue();
}

// Merges: values under the same key are overwritten, and whatever else the target holds stays.
// CopyTags does the same.
void InventoryExtensions::CopyModifiers(const Modifiers& from, Modifiers& to) {
  for (auto& modifier : from.Items()) {
    Modifier& copy = to[modifier.Key()];
    for (auto& value : modifier.Items()) copy[value.Key()] = value;
  }
}

void InventoryExtensions::CopyTags(const StringTags& from, StringTags& to) {
  for (auto& tag : from.Items()) to[tag.Key()] = tag;
}
