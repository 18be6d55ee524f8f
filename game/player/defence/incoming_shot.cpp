/*
 * Judges a shot by its damage tags and by the direction it comes from; the front test leaves the
 * angle to DungeonTrapBlockable, so ordinary shots and traps are measured alike.
 */
#include "game/player/defence/incoming_shot.hpp"

#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/dungeons/hooks/dungeon_trap_blockable.hpp"

bool IncomingShot::IsUnblockable(const Projectile& shot) {
  return shot.CustomDamageData.Has<UnblockableTag>() || shot.CustomDamageData.Has<FatalAttackTag>();
}

Vec3 IncomingShot::TowardsSource(const Component& target, const Projectile& shot, const DungeonTrapBlockable* trap) {
  if (trap) return -trap->Travel;
  // The length of the result varies: a distance with an archer, a speed without one.
  const Ref<SceneObject> shooter = shot.Owner();
  return shooter ? shooter->Tf().Position() - target.Tf().Position() : -shot.Velocity;
}

bool IncomingShot::IsInFront(const Component& target, const Projectile& shot, const DungeonTrapBlockable* trap) {
  return DungeonTrapBlockable::IsInFront(TowardsSource(target, shot, trap), target.Tf().Forward());
}
