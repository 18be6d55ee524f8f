#pragma once
#include "engine/core/shared.hpp"

class ItemData;
class ItemDataAsInventoryItem;

Ptr<ItemDataAsInventoryItem> RollDrop(ItemData& item);  // one as it would fall, with its wear and its modifiers
