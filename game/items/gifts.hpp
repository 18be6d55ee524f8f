#pragma once
#include "game/items/reward.hpp"

// For equipment that the hero gets from people, from bosses or in packs of the shop: sets full durability unless the
// reward has another. Not for equipment that he finds, or gets by letter or for a week of dungeons: its durability is
// random.
inline std::vector<Reward> AsGifts(std::vector<Reward> gifts) {
  for (Reward& gift : gifts)
    if (!gift.ItemDurability) gift.ItemDurability = 1;
  return gifts;
}
