// What happens to a projectile, and to the camera, once it has landed.
#pragma once
#include "game/combat/projectiles/extensions/projectile_extension.hpp"

class ImpulseSource;
class ParticleSystem;

class ProjEx_CameraShake : public ProjectileExtension {
 public:
  void Describe(Fields& f) override {
    ProjectileExtension::Describe(f);
    f("impulse", _impulse, Fill::Self);
  }

 private:
  void OnHit(const HitInfo&) override;
  Ref<ImpulseSource> _impulse;
};

// The projectile rolls on as a loose body.
class ProjEx_Debris : public ProjectileExtension {
  void OnHit(const HitInfo&) override { DropAsDebris(_projectile->Velocity); }
};

// The projectile's particles stay behind and fade.
class ProjEx_Particles : public ProjectileExtension {
 public:
  void Describe(Fields& f) override {
    ProjectileExtension::Describe(f);
    f("particles", _particles, Fill::Child);
  }

 private:
  void OnHit(const HitInfo&) override;
  Ref<ParticleSystem> _particles;
};

// A thrown weapon clatters to the ground, and bounces off characters.
class ProjEx_ThrownWeapon : public ProjectileExtension {
 public:
  void OnHit(const HitInfo& hit) override;
  void RepelFrom(const HitInfo& hit, RigidBody& body) const;
  void Describe(Fields& f) override;

 private:
  float _mass = 5, _enemyRepelSpeedScale = 0.3f;
};
