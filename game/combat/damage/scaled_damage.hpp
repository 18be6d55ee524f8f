// Returns the damage times `factor`. Halves are rounded to the even number.
#pragma once
#include "engine/math/scalar.hpp"
#include "game/combat/damage/damage_pair.hpp"

inline DamagePair Scaled(DamagePair damage, float factor) {
  damage.Value = RoundToInt(factor * float(damage.Value));
  return damage;
}
