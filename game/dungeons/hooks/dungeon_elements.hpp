// Which element a type of damage counts as in the dungeons.
#pragma once
#include "game/combat/damage/damage_type.hpp"
#include "game/dungeons/logic/layout/block_metadata.hpp"

namespace DungeonElements {
// Tries the kinds in the order of the table and returns the element of the first that matches, so
// the order decides if a type matches several. A type that matches none of them, such as purely
// physical damage, gives None.
inline DungeonElement Of(DamageType type) {
  constexpr std::pair<DamageType, DungeonElement> kinds[]{
      {DamageType::Fire, DungeonElement::Fire},         {DamageType::Cold, DungeonElement::Cold},
      {DamageType::Electro, DungeonElement::Lightning}, {DamageType::Air, DungeonElement::Air},
      {DamageType::Earth, DungeonElement::Earth},       {DamageType::Poison, DungeonElement::Poison},
      {DamageType::Water, DungeonElement::Water},
  };
  for (const auto& [kind, element] : kinds)
    if (type.Is(kind)) return element;
  return DungeonElement::None;
}
}  // namespace DungeonElements
