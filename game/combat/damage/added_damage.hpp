#pragma once
#include "game/combat/damage/damage_pair.hpp"

// Two of the same type. A status without seconds only fills its pool, and mustn't hurt for as long as the other lasts.
inline DamagePair Sum(const DamagePair& one, const DamagePair& other) {
  if (one.Type.IsStatusEffectOverTime() && (one.Duration > 0) != (other.Duration > 0))
    return one.Duration > 0 ? one : other;
  return {one.Type, one.Value + other.Value, one.Duration + other.Duration};
}
