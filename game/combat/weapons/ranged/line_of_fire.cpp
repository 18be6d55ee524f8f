/*
 * Finds out whether a shot would meet a living fellow before its target, by sweeping a sphere
 * along the line to the target's aim point and walking the hits from near to far. The smaller
 * functions supply what the sweep needs: the radius, the end points and whether the question
 * matters for a side.
 */
#include "game/combat/weapons/ranged/line_of_fire.hpp"

#include "engine/physics/physics.hpp"
#include "game/combat/health/health.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/ranged/ranged_weapon.hpp"

float LineOfFire::Radius(Ref<Projectile> projectile) {
  return (projectile ? projectile->CastRadius() : DefaultProjectileRadiusMetres) + MarginMetres;
}

bool LineOfFire::FriendlyFire(Faction shooter) {
  // False for Humans, as GetLayers has already taken their allies' layers out of the mask.
  return (RangedWeapon::GetLayers(shooter == Faction::Humans) & shooter.AllyCharacterLayersMask()) != LayerMask{};
}

Vec3 LineOfFire::AimPoint(const Transform& target) {
  auto body = target.Find<Collider>();
  return body && body->Enabled() ? body->WorldBounds().Center() : target.Position();
}

Vec3 LineOfFire::ChestOf(const SceneObject& shooter) {
  const auto body = shooter.Find<Collider>();
  if (!body || !body->Enabled()) return shooter.Tf().Position() + Vec3::Up;
  const Bounds bounds = body->WorldBounds();
  // Three quarters of the way up: 1.5 for a body of height 2 that stands at 0.
  return bounds.Center() + Vec3::Up * (bounds.Size().Y / 4);
}

bool LineOfFire::IsBlocked(Vec3 origin, Ref<Transform> target, float radius, LayerMask fellows,
                           Ref<Transform> shooter) {
  if (!target) return false;
  const Vec3 way = AimPoint(*target) - origin;
  const float distance = Length(way);
  if (distance <= 0) return false;

  static std::vector<CastHit> hits;
  // The target's own layer is added so that the sweep can meet the target and end the search
  // there.
  const LayerMask layers = fellows | LayerMask{1u << target->Object().Layer()};
  Physics::SweepAll(Shape::Sphere(radius), origin, way / distance, distance, hits, layers, Triggers::Ignore);
  SortByDistance(hits);
  for (const CastHit& hit : hits) {
    const Collider& met = *hit.Collider;
    if (shooter && met.Tf().IsUnder(*shooter)) continue;
    // Hits come nearest first, so whoever stands behind this one doesn't matter.
    if (met.Tf().IsUnder(*target) || !fellows.Has(met.Object().Layer())) return false;
    // Dead fellows don't block the line; the search goes on past them.
    if (auto health = met.FindAbove<Health>(); health && health->IsAlive()) return true;
  }
  return false;
}
