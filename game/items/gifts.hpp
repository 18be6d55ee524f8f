#pragma once
#include "game/items/reward.hpp"

// Returns the rewards with full durability, unless they have another. Used for what the hero gets from people, from
// bosses or in packs of the shop. Without this, the durability of equipment is random.
inline std::vector<Reward> AsGifts(std::vector<Reward> gifts) {
  for (Reward& gift : gifts)
    if (!gift.ItemDurability) gift.ItemDurability = 1;
  return gifts;
}
