// Where a projectile struck, and the interface of objects that react to that.
#pragma once
#include "engine/core/ref.hpp"
#include "engine/math/vector.hpp"

class Collider;
class Projectile;

struct HitInfo {  // also a tag of the projectile's damage, in which Blocked and HitHealth aren't set yet
  Ref<::Collider> Collider;
  Vec3 Point, Normal;
  bool Blocked = false;
  bool HitHealth = false;  // the object that was struck has hit points
};

class IProjectileHitCallback {  // on the object that was struck, or a parent
 public:
  virtual ~IProjectileHitCallback() = default;
  virtual void Hit(Projectile& projectile, const HitInfo& hit) = 0;
};
