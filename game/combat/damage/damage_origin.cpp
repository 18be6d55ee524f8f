#include "game/combat/damage/damage_origin.hpp"

#include "game/combat/character/character_base.hpp"
#include "game/combat/over_time/dot.hpp"
#include "game/combat/projectiles/projectile.hpp"

Ref<SceneObject> DamageOrigin::RootOf(Ref<SceneObject> source) {
  if (!source) return nullptr;
  for (int hop = 0; hop < MaxHops; ++hop) {
    auto projectile = source->Find<Projectile>();
    if (!projectile || !projectile->Owner() || projectile->Owner() == source) {
      auto character = source->FindAbove<CharacterBase>(true);
      return character ? &character->Object() : source;
    }
    source = projectile->Owner();
  }
  return source;
}

Ref<SceneObject> DamageOrigin::RootOf(const IDamager* damager) {
  const DamageSource source(damager);
  return RootOf(source.Owner ? source.Owner : source.Damager);
}

Ref<SceneObject> DamageOrigin::RootOf(const DamageTakenEventArgs& args) {
  if (auto* cause = args.CustomData().Get<DamageCause>()) return cause->Root.Get();
  return RootOf(args.Owner ? args.Owner : args.Damager);
}

DamageCause DamageOrigin::CauseOf(const IDamager* damager) { return {RootOf(damager)}; }

DamageCause DamageOrigin::CauseOf(std::initializer_list<const ADot*> statuses) {
  for (const ADot* status : statuses)
    if (status && status->Cause().Root) return status->Cause();
  return {};
}
