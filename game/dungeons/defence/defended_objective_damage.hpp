// What the hero defends is safe from himself: only enemies and traps harm it.
#pragma once
#include "game/combat/health/health_base.hpp"

namespace DefendedObjectiveDamage {
inline constexpr auto Id = DamageValidationId::LastSelf;

void IgnoreHeroSide(Ref<HealthBase> health);
void IgnoreHeroSideHit(DamageValidationEventArgs& hit);
}  // namespace DefendedObjectiveDamage
