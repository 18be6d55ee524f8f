// The elements that a piece of equipment deals or protects against, for the badges on its cell.
#pragma once
#include <vector>

#include "engine/core/ref.hpp"
#include "game/combat/damage/damage_type.hpp"

class IInventoryItem;

namespace ItemElements {
void CollectElements(Ref<IInventoryItem> item, std::vector<DamageType>& elements);  // appends, once for each source
}
