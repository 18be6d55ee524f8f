// A material for making and repairing equipment.
#pragma once
#include "game/items/definitions/stackable_item.hpp"

class ResourceItem : public StackableItem {
 public:
  StatLines GetLocalizedStats(IInventoryItem& item) const override;
  StatLines GetSources() const override;
};

// The shop sells it for crystals, but never for watching ads.
class ScorpionPart : public ResourceItem {
 public:
  StatLines GetSources() const override;
};

// Returns the sources, followed by the marble sentinels if these have ever woken in the hero's world.
StatLines WithMarbleSentinels(StatLines sources);
