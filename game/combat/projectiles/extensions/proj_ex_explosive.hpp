// A projectile that bursts where it lands.
#pragma once
#include <optional>
#include <vector>

#include "game/combat/projectiles/extensions/projectile_extension.hpp"

class ProjEx_Explosive : public ProjectileExtension {
 public:
  Event<SceneObject&> VfxSpawned;

  void Explode(std::optional<HitInfo> hit = {});  // in the next frame, and only once

  void Describe(Fields& f) override;

 private:
  void OnHit(const HitInfo& hit) override { Explode(hit); }
  Task<> Burst(std::optional<HitInfo> hit);

  Ptr<Template> _explosionVfx;
  Ptr<AudioEffect> _explosionSfx;
  float _radius = 0, _pushForce = 50;
  std::vector<DamagePair> _damages;
  bool _routeExplosionDamageToProjectile = false;  // each victim also raises the projectile's Hit
  bool _exploded = false;
};
