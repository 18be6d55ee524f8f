// A behaviour that a projectile's template puts beside it.
#pragma once
#include "game/combat/projectiles/projectile.hpp"

class ProjectileExtension : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override { f("projectile", _projectile, Fill::Self); }

 protected:
  virtual void OnHit(const HitInfo&) {}
  void DropAsDebris(Vec3 velocity);  // it tumbles away as a loose body that stops nobody
  static Vec3 RandomSpin();

  Ref<Projectile> _projectile;
};
