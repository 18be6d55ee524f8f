// Checks of a hit, for armour and mechanics. `self` is the victim's object.
#pragma once
#include "game/combat/health/health_base.hpp"

namespace EnemyHit {
// Whether the hit was dealt by somebody else, and isn't the damage of a status or of thorns.
bool IsEnemyHit(const DamageValidationEventArgs& args, const SceneObject& self);
bool IsBlocked(const DamageValidationEventArgs& args);
bool IsUnblockedEnemyHit(const DamageValidationEventArgs& args, const SceneObject& self);
bool IsProjectile(const DamageValidationEventArgs& args);
bool IsUnblockedProjectileHit(const DamageValidationEventArgs& args, const SceneObject& self);
bool IsScripted(const DamageValidationEventArgs& args);  // has a LethalHitTag, FixedDamageTag or FatalAttackTag

// These words mean the same as in the tooltips. An enemy "hurts" the hero with a hit that isn't blocked and takes
// health. A "wound" is any loss of health, even by ticks and falls, except for blocked hits and for health with
// which the hero pays for something.
bool Hurts(const DamageTakenEventArgs& hit, const SceneObject& self);
bool IsWound(const DamageTakenEventArgs& hit);
}  // namespace EnemyHit
