/*
 * Plays a blood effect in one of two poses, depending on whether resolving it for the victim's
 * health returned the same effect or a substitute.
 */
#include "game/masteries/moves/wounds/blood_spurt.hpp"

#include "game/combat/character/character_base.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/combat/projectiles/projectile.hpp"

void BloodSpurt::Play(Ref<Template> effect, const CharacterBase& victim, Vec3 wound, Vec3 way, double lifetime) {
  const Ref<Template> shown = ProjectileFleshVfx::Resolve(effect, victim.Health());
  const Pose standing{victim.Tf().Position(), victim.Tf().Rotation()};
  Effects::Play(shown, shown == effect ? standing : Pose{wound, Quat::Look(way)}, lifetime);
}
