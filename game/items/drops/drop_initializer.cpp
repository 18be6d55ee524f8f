/*
 * Writes a fixed quest guid into a tag of the item, so that the item itself carries it, not just
 * its definition.
 */
#include "game/items/drops/drop_initializer.hpp"

#include "game/items/views/i_inventory_item.hpp"

REGISTER_TYPE(ItemDataDropInitializerBase);
REGISTER_TYPE(ItemDataDropInitializer_QuestTag);

void ItemDataDropInitializer_QuestTag::InitializeDrop(IInventoryItem& randomizedItem) {
  randomizedItem.SetTag(InventoryItemTags::QuestGuid, _questGuid);
}

void ItemDataDropInitializer_QuestTag::Describe(Fields& f) { f("questGuid", _questGuid, Fill::Required); }
