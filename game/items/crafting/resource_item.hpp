// What equipment is made of and mended with.
#pragma once
#include "game/items/definitions/stackable_item.hpp"

class ResourceItem : public StackableItem {
 public:
  StatLines GetLocalizedStats(IInventoryItem& item) const override;
  StatLines GetSources() const override;
};

// Whoever wants one has to go into the canyon: no ad buys it.
class ScorpionPart : public ResourceItem {
 public:
  StatLines GetSources() const override;
};

// The sources, and after them the marble sentinels if these can be woken in the hero's world.
StatLines WithMarbleSentinels(StatLines sources);
