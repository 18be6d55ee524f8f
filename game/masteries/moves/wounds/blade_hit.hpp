// A hit on an enemy by any melee weapon of the hero, not only a blade. It is recognised from the damage that was taken.
#pragma once
#include <optional>

#include "game/combat/health/health_base.hpp"

class AI;
class MeleeWeapon;

struct BladeHit {
  Ref<AI> Enemy;  // hostile; the hit may have killed it
  Ref<MeleeWeapon> Weapon;
  DamageType Type;

  // Nullopt if the hit wasn't by the hero's melee weapon, did no damage, or is damage over time.
  static std::optional<BladeHit> Of(const DamageTakenEventArgs& taken, const SceneObject& hero);
};
