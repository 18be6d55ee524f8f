/*
 * Adds a slowdown of the animation to the cold status, tied to its start and end.
 */
#include "game/combat/over_time/status_dots.hpp"

#include "game/animation/character_animator.hpp"
#include "game/combat/character/character_base.hpp"
#include "game/enemies/framework/boss.hpp"

Freezable::Freezable(SceneObject& target, DotMultipleActivationType rule, const Entity* whole)
    : ElementalDot(target, rule, {DamageType::Cold, DamageType::Freeze, "FreezeSkinnedMeshRendererFx"}, whole) {
  constexpr float ChilledSpeed = 0.5f;
  const auto character = target.Find<CharacterBase>();
  const auto animator = target.Find<CharacterAnimator>();
  // Returning here skips only the slowdown; the base constructor has already connected build-up,
  // damage and particles.
  if (!animator || target.Find<IBoss>() || (character && !character->CanFreeze())) return;
  Starts.Add(animator.Get(), [animator](StartArgs) { animator->SpeedScaler.Set("freeze", ChilledSpeed); });
  // Uses the same key as the start, so the neutral factor takes the place of 0.5.
  Ends.Add(animator.Get(), [animator](const EndArgs&) { animator->SpeedScaler.Set("freeze", 1); });
}
