// A seal, which is spent on a piece of equipment to change its modifiers.
#pragma once
#include <vector>

#include "game/items/definitions/stackable_item.hpp"

class SealData : public StackableItem {
 public:
  static std::vector<Ptr<SealData>> GetAvailableItemsToDrop();  // all of the catalogue, in its order
  static Ptr<SealData> Drop(RandomStream* rnd = nullptr);       // by their weights; none if there is none

  StatLines GetSources() const override;
  std::optional<int> FixedSellPrice() const override { return 5000; }
};
