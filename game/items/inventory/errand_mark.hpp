// Some items that the hero fetches or forges for somebody are marked until that errand is fulfilled, and stay marked if
// it never is (quests/errand_marks.cpp). When the game itself picks items to equip, lock, sell, take apart or use up
// for an enhancement, it leaves out marked ones.
#pragma once
#include "game/items/views/i_inventory_item.hpp"

inline bool IsForErrand(const IInventoryItem& item) {
  return item.HasTag(InventoryItemTags::QuestGuid) || item.HasTag(InventoryItemTags::MerchantOrderGuid);
}

// Whether the item is marked for a quest of the story, not for a merchant's order. The player can't sell it, take it
// apart, use it up to enhance another item, or give it to a merchant for an order.
inline bool IsPromised(const IInventoryItem& item) {
  return item.HasTag(InventoryItemTags::QuestGuid) && !item.HasTag(InventoryItemTags::MerchantOrderGuid);
}

// Whether the item becomes cursed when the hero puts it on, since he was to deliver it. It doesn't if it is for a
// merchant whose order still stands.
bool CursesWearer(const IInventoryItem& item);
