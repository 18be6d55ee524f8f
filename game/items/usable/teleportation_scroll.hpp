// What a journey to a fountain costs, unless it is the active one.
#pragma once
#include "game/items/definitions/stackable_item.hpp"

class TeleportationScroll : public StackableItem {
 public:
  static Ptr<TeleportationScroll> TryDrop(float chance, RandomStream* rnd);  // the first of the catalogue, or none
};
