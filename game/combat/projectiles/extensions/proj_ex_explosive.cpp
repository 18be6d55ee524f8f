#include "game/combat/projectiles/extensions/proj_ex_explosive.hpp"

#include "game/audio/sound_manager.hpp"
#include "game/combat/damage/explosion.hpp"
#include "game/combat/feedback/effects.hpp"

REGISTER_TYPE(ProjEx_Explosive);

void ProjEx_Explosive::Describe(Fields& f) {
  ProjectileExtension::Describe(f);
  f("explosionVfx", _explosionVfx);
  f("explosionSfx", _explosionSfx);
  f("radius", _radius);
  f("pushForce", _pushForce);
  f("damages", _damages);
  f("routeExplosionDamageToProjectile", _routeExplosionDamageToProjectile);
}

void ProjEx_Explosive::Explode(std::optional<HitInfo> hit) {
  if (!std::exchange(_exploded, true)) Burst(hit).Detach();
}

Task<> ProjEx_Explosive::Burst(std::optional<HitInfo> hit) {
  constexpr double VfxSeconds = 10;
  co_await Wait::NextFrame(this);
  const Vec3 center = Tf().Position();
  const Pose seenAt = hit ? Pose(hit->Point, Quat::Look(hit->Normal)) : Pose(center, Tf().Rotation());
  if (auto effect = Effects::Play(_explosionVfx, seenAt, VfxSeconds)) VfxSpawned.RaiseGuarded(*effect);
  SoundManager::PlaySfx(center, _explosionSfx);

  const Explosion::Blast blast{.Position = center,
                               .Radius = _radius,
                               .PushForce = _pushForce,
                               .Layers = _projectile->SplashLayers(),
                               .Damager = _projectile,
                               .Damages = _damages};
  Explosion::Explode(blast, [&](Collider& collider, Health&) {
    if (!_routeExplosionDamageToProjectile) return;
    const Vec3 point = collider.ClosestPoint(center);
    _projectile->FireHitEvent({&collider, point, Normalized(center - point)});
  });
}
