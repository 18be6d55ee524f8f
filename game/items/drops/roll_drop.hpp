#pragma once
#include "engine/core/shared.hpp"

class ItemData;
class ItemDataAsInventoryItem;
class RandomStream;

// One as it would fall, with its wear and its modifiers.
Ptr<ItemDataAsInventoryItem> RollDrop(ItemData& item, RandomStream* rnd = nullptr);
