// Items that the hero fetches or forges for somebody are marked until that errand is fulfilled, and stay marked if it
// never is (quests/errand_marks.cpp). The game leaves a marked item alone: it is only equipped, locked, sold, used up
// or taken apart if the player chooses that very item.
#pragma once
#include "game/items/views/i_inventory_item.hpp"

inline bool IsForErrand(const IInventoryItem& item) {
  return item.HasTag(InventoryItemTags::QuestGuid) || item.HasTag(InventoryItemTags::MerchantOrderGuid);
}

// Whether somebody of the story waits for the item. There is no second one, so it can't be given to anybody else.
inline bool IsPromised(const IInventoryItem& item) {
  return item.HasTag(InventoryItemTags::QuestGuid) && !item.HasTag(InventoryItemTags::MerchantOrderGuid);
}

// Whether the item becomes cursed when the hero puts it on, since he was to deliver it. It doesn't if it is for a
// merchant whose order still stands.
bool CursesWearer(const IInventoryItem& item);
