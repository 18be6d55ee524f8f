#pragma once
#include "game/items/reward.hpp"

// What somebody hands to the hero comes whole, unless he says otherwise. What he finds has seen use, and so has what
// letters and the weeks of dungeons bring.
inline std::vector<Reward> AsGifts(std::vector<Reward> gifts) {
  for (Reward& gift : gifts)
    if (!gift.ItemDurability) gift.ItemDurability = 1;
  return gifts;
}
