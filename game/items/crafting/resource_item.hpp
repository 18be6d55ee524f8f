// What equipment is made of and mended with.
#pragma once
#include "game/items/definitions/stackable_item.hpp"

class ResourceItem : public StackableItem {
 public:
  StatLines GetLocalizedStats(IInventoryItem& item) const override;
  StatLines GetSources() const override;
};

// The sources, and after them the marble sentinels if these can be woken in the hero's world.
StatLines WithMarbleSentinels(StatLines sources);
