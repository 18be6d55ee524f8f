// Multiplies the damage of a hit by a power's factor. Each power rounds the result, so their order matters.
#pragma once
#include "engine/math/scalar.hpp"
#include "game/combat/health/health_base.hpp"
#include "game/core/nearly_equal.hpp"

inline void ScaleDamageTaken(DamageValidationEventArgs& hit, float scale) {
  if (!NearlyEqual(scale, 1)) hit.ModifiedDamage = RoundToInt(scale * float(hit.ModifiedDamage));
}
