// Items that are counted in a stack, not kept one by one.
#pragma once
#include "game/items/definitions/item_data.hpp"

class StackableItem : public ItemData {
 public:
  StatLines GetLocalizedStats(IInventoryItem& item) const override;  // the count

 protected:
  StatLines CountAnd(IInventoryItem& item, const StatLines& more) const;
};

class GenericStackableItem : public StackableItem {};
