// Protects what the hero defends from the hero and his allies: only enemies and traps harm it.
#pragma once
#include "game/combat/health/health_base.hpp"

namespace DefendedObjectiveDamage {
inline constexpr auto Id = DamageValidationId::LastSelf;

void IgnoreHeroSide(Ref<HealthBase> health);
void IgnoreHeroSideHit(DamageValidationEventArgs& hit);
}  // namespace DefendedObjectiveDamage
