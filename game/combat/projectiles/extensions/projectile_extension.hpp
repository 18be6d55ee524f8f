// The base of behaviours that a projectile's template adds to its object.
#pragma once
#include "game/combat/projectiles/projectile.hpp"

class ProjectileExtension : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override { f("projectile", _projectile, Fill::Self); }

 protected:
  virtual void OnHit(const HitInfo&) {}
  void DropAsDebris(Vec3 velocity);  // turns the projectile into a loose body that blocks nobody
  static Vec3 RandomSpin();

  Ref<Projectile> _projectile;
};
