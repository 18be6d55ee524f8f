// An item that does nothing but lie in the bag, as a key does.
#pragma once
#include "game/items/definitions/item_data.hpp"

class GenericItem : public ItemData {
 public:
  StatLines GetLocalizedStats(IInventoryItem& item) const override;
  void Describe(Fields& f) override;

 private:
  LocString _mainStat;
};

// With one in his bag the hero can cut brambles. Some plants need a certain sickle.
class SickleTool : public GenericItem {};
