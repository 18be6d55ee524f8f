// A journey to a fountain uses up one of these scrolls, unless it is the fountain at which the hero respawns.
#pragma once
#include "game/items/definitions/stackable_item.hpp"

class TeleportationScroll : public StackableItem {
 public:
  static Ptr<TeleportationScroll> TryDrop(float chance, RandomStream* rnd);  // null unless the chance comes true
};
