/*
 * Answers questions about a hit from its credited owner, its damager and its tags, and keeps no
 * state. The compound checks are built from the simple ones, so a change to what counts as an
 * enemy hit or as blocked reaches Hurts as well.
 */
#include "game/combat/damage/enemy_hit.hpp"

#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/player/defence/block_tags.hpp"
#include "game/player/defence/health_price_tag.hpp"

bool EnemyHit::IsEnemyHit(const DamageValidationEventArgs& args, const SceneObject& self) {
  return args.Owner && args.Owner.Get() != &self && !args.CustomData.Has<TickDamageType>() &&
         !args.CustomData.Has<ThornsTag>();
}

bool EnemyHit::IsBlocked(const DamageValidationEventArgs& args) {
  return args.CustomData.Has<AttackBlockedEventTag>() || args.CustomData.Has<ProjectileBlockedEventTag>();
}

bool EnemyHit::IsUnblockedEnemyHit(const DamageValidationEventArgs& args, const SceneObject& self) {
  return IsEnemyHit(args, self) && !IsBlocked(args);
}

bool EnemyHit::IsProjectile(const DamageValidationEventArgs& args) {
  return args.Damager && args.Damager->Find<Projectile>();
}

bool EnemyHit::IsUnblockedProjectileHit(const DamageValidationEventArgs& args, const SceneObject& self) {
  // Unlike IsEnemyHit, this accepts a projectile that nobody is credited with.
  return IsProjectile(args) && args.Owner.Get() != &self && !IsBlocked(args) && !args.CustomData.Has<TickDamageType>();
}

bool EnemyHit::IsScripted(const DamageValidationEventArgs& args) {
  const Tags& tags = args.CustomData;
  return tags.Has<LethalHitTag>() || tags.Has<FixedDamageTag>() || tags.Has<FatalAttackTag>();
}

bool EnemyHit::Hurts(const DamageTakenEventArgs& hit, const SceneObject& self) {
  // Without validation arguments nothing tells who dealt the hit, so it doesn't count.
  return hit.Damage > 0 && hit.ValidationArgs && IsUnblockedEnemyHit(*hit.ValidationArgs, self);
}

// Doesn't ask for an owner. The two block tags are listed here again and must stay the same as in
// IsBlocked.
bool EnemyHit::IsWound(const DamageTakenEventArgs& hit) {
  const Tags& tags = hit.CustomData();
  return hit.Damage > 0 && !tags.Has<AttackBlockedEventTag>() && !tags.Has<ProjectileBlockedEventTag>() &&
         !tags.Has<HealthPriceTag>();
}
