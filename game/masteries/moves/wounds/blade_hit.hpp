// What the hero's blade has just done to an enemy, read from any damage that was taken: for powers that answer cuts.
#pragma once
#include <optional>

#include "game/combat/health/health_base.hpp"

class AI;
class MeleeWeapon;

struct BladeHit {
  Ref<AI> Enemy;  // hostile; the hit may have killed it
  Ref<MeleeWeapon> Weapon;
  DamageType Type;

  // None if it wasn't his blade, did nothing, or only goes on hurting by itself.
  static std::optional<BladeHit> Of(const DamageTakenEventArgs& taken, const SceneObject& hero);
};
