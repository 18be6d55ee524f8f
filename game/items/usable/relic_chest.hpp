// A chest that holds a random number of random seals.
#pragma once
#include "game/core/ranged_float.hpp"
#include "game/items/usable/consumable_item.hpp"

class RelicChest : public ConsumableItem {
 public:
  bool AllowMultiUse() const override { return true; }
  StatLines GetLocalizedStats(IInventoryItem& item) const override;
  StatLines GetSources() const override;
  void Describe(Fields& f) override;

 protected:
  void ConsumeInternal(int countToUse) override;

 private:
  RangedFloat _relicsCount;  // in one chest
};
