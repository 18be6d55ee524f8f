/*
 * Builds preview items from the samples of an asset: the Describe methods name their fields, and
 * Create turns the sample at an index into a new inventory item with its modifiers.
 */
#include "game/ui/windows/items/loot_labels/loot_labels_preview_items.hpp"

#include "engine/data/types.hpp"
#include "game/items/modifiers/item_modifier_base.hpp"
#include "game/items/views/item_data_as_inventory_item.hpp"

REGISTER_TYPE(LootLabelsPreviewItems);

void LootLabelsPreviewItems::PreviewModifierValue::Describe(Fields& f) {
  f("key", Key, Fill::Required);
  f("amount", Amount);
}

void LootLabelsPreviewItems::PreviewModifier::Describe(Fields& f) {
  f("data", Data, Fill::Required);
  f("isLocked", IsLocked);
  f("values", Values);
}

void LootLabelsPreviewItems::PreviewItem::Describe(Fields& f) {
  f("data", Data, Fill::Required);
  f("modifiers", Modifiers);
}

// With 3 samples, index 7 gives sample 1; the check for empty also keeps the modulo from dividing
// by zero.
Ptr<IInventoryItem> LootLabelsPreviewItems::Create(size_t index) const {
  return _items.empty() ? nullptr : _items[index % _items.size()].Create();
}

Ptr<IInventoryItem> LootLabelsPreviewItems::PreviewItem::Create() const {
  const auto item = Make<ItemDataAsInventoryItem>(Data);
  for (auto& modifier : Modifiers) {
    // Records are keyed by Guid, so for a modifier listed twice the last lock and amounts win.
    Modifier& record = (*item->Modifiers())[modifier.Data->Guid()];
    record.IsLocked = modifier.IsLocked;
    for (auto& value : modifier.Values) record[value.Key] = value.Amount;
  }
  return item;
}
