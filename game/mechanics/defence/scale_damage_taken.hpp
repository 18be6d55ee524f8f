// What a power does that changes a hit on the hero by a factor. Each rounds for itself, so the order of the powers
// counts.
#pragma once
#include "engine/math/scalar.hpp"
#include "game/combat/health/health_base.hpp"
#include "game/core/nearly_equal.hpp"

inline void ScaleDamageTaken(DamageValidationEventArgs& hit, float scale) {
  if (!NearlyEqual(scale, 1)) hit.ModifiedDamage = RoundToInt(scale * float(hit.ModifiedDamage));
}
