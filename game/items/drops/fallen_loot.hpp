// What a kill gives only once waits where it fell, as nobody comes back to drop it again.
#pragma once
#include "engine/core/task.hpp"
#include "engine/math/vector.hpp"
#include "game/items/drops/loot_claim.hpp"

class Player;

namespace FallenLoot {
LootClaim Claim(Ptr<ItemData> item, Vec3 place);  // which is the hero's from now on

Task<> LayOutNear(Ref<Player> hero);  // for as long as he lives in his scene
}  // namespace FallenLoot
