/*
 * Links a projectile's hits to the weapon that shot it and picks directions for extra shots.
 */
#include "game/combat/weapons/ranged/shots.hpp"

#include "engine/core/random.hpp"
#include "game/combat/health/health.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/weapon.hpp"

void Shots::CountFor(Weapon& weapon, Projectile& shot) {
  shot.Hit.Add(&weapon, [&weapon, from = Ref<Projectile>(&shot)](const HitInfo& hit) {
    // A hit without a collider is reported too, with null Health.
    weapon.FireHit({.Health = hit.Collider ? hit.Collider->FindAbove<Health>() : nullptr,
                    .Collider = hit.Collider,
                    .HitPoint = {hit.Point, hit.Normal},
                    .Damager = from});
  });
}

Vec3 Shots::Aside(Vec3 direction) {
  // At least 5 degrees to one side, so an extra shot doesn't follow the first.
  const float aside = float(Random::Int(5, 10));
  const Quat yaw = Quat::AngleAxis(Random::Value() > 0.5f ? -aside : aside, Vec3::Up);
  // The axis is level and square to the shot, so this tilts it up or down.
  const Quat pitch = Quat::AngleAxis(float(Random::Int(-5, 5)), Cross(Vec3::Up, direction));
  return yaw * pitch * direction;
}
