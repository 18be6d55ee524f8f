// What the hero fetches or forges for somebody carries the mark of that errand, which ends with it
// (quests/errand_marks.cpp). Nothing that the game does by itself touches such a piece: it isn't put on him, locked,
// picked for sale, used up or taken apart unless the player points at it.
#pragma once
#include "game/items/views/i_inventory_item.hpp"

inline bool IsForErrand(const IInventoryItem& item) {
  return item.HasTag(InventoryItemTags::QuestGuid) || item.HasTag(InventoryItemTags::MerchantOrderGuid);
}

// Somebody of the story waits for it, and there is no second one: it leaves the bag for nobody else.
inline bool IsPromised(const IInventoryItem& item) {
  return item.HasTag(InventoryItemTags::QuestGuid) && !item.HasTag(InventoryItemTags::MerchantOrderGuid);
}

// Who wears what he was to deliver is cursed for it. Only merchants don't mind, as long as they can still get it.
bool CursesWearer(const IInventoryItem& item);
