// A share of some damage. Halves go to the even number, as everywhere in a fight.
#pragma once
#include "engine/math/scalar.hpp"
#include "game/combat/damage/damage_pair.hpp"

inline DamagePair Scaled(DamagePair damage, float factor) {
  damage.Value = RoundToInt(factor * float(damage.Value));
  return damage;
}
