#pragma once
#include "game/items/reward.hpp"

// What somebody gives comes whole, unless he says otherwise. Only what the hero finds has seen use.
inline std::vector<Reward> AsGifts(std::vector<Reward> gifts) {
  for (Reward& gift : gifts)
    if (!gift.ItemDurability) gift.ItemDurability = 1;
  return gifts;
}
