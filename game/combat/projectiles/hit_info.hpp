// Where a projectile struck, and who wants to hear of it.
#pragma once
#include "engine/core/ref.hpp"
#include "engine/math/vector.hpp"

class Collider;
class Projectile;

struct HitInfo {  // also a tag of the projectile's damage
  Ref<::Collider> Collider;
  Vec3 Point, Normal;
  bool Blocked = false;
  bool HitHealth = false;  // what it struck has hit points
};

class IProjectileHitCallback {  // on the object that was struck
 public:
  virtual ~IProjectileHitCallback() = default;
  virtual void Hit(Projectile& projectile, const HitInfo& hit) = 0;
};
