// Questions that armour and mechanics ask about a hit; `self` is the victim's object.
#pragma once
#include "game/combat/health/health_base.hpp"

namespace EnemyHit {
bool IsEnemyHit(const DamageValidationEventArgs& args, const SceneObject& self);  // not his own, no tick, no thorns
bool IsBlocked(const DamageValidationEventArgs& args);
bool IsUnblockedEnemyHit(const DamageValidationEventArgs& args, const SceneObject& self);
bool IsProjectile(const DamageValidationEventArgs& args);
bool IsUnblockedProjectileHit(const DamageValidationEventArgs& args, const SceneObject& self);
bool IsScripted(const DamageValidationEventArgs& args);  // its damage was set by a script, not by a weapon

// Two words of the tooltips. An enemy "hurts" him with a hit that got through and took life. A "wound" is whatever
// takes it, ticks and falls too, but not what he blocks, or pays for his own blows and skills.
bool Hurts(const DamageTakenEventArgs& hit, const SceneObject& self);
bool IsWound(const DamageTakenEventArgs& hit);
}  // namespace EnemyHit
