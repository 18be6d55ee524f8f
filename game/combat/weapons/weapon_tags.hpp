// What weapons and projectiles add to their hits.
#pragma once
#include "engine/core/ref.hpp"
#include "engine/math/vector.hpp"

class Collider;
class Weapon;

struct HitPointInfo {
  Vec3 Point, Normal;  // Normal: from the touched surface towards the weapon
};

struct MeleeHitPoint {
  Ref<::Collider> Collider;
  HitPointInfo HitPoint;
};

struct StrikingWeaponTag {  // on hits of a paired attack, such as a riposte: there the damager is the character
  Ref<::Weapon> Weapon, Other;
};

struct PierceShieldTag {
  float PiercePercentage = 0;  // the share of a block that doesn't count, 0 to 1
};

struct DeflectedProjectileTag {};  // sent back: the new owner's stats don't count
struct BowAimingAttack {};         // the hero aimed it by hand

struct SpearThrowId {  // the same for all spears of one throw
  int Id = 0;
};
