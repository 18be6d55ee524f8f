#include "game/combat/projectiles/extensions/proj_ex_aftermath.hpp"

#include "engine/camera/impulse.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/physics/rigid_body.hpp"
#include "game/combat/character/character_base.hpp"
#include "game/combat/weapons/melee_weapon.hpp"

REGISTER_TYPE(ProjEx_CameraShake);
REGISTER_TYPE(ProjEx_Debris);
REGISTER_TYPE(ProjEx_Particles);
REGISTER_TYPE(ProjEx_ThrownWeapon);

void ProjEx_CameraShake::OnHit(const HitInfo&) { _impulse->Fire(); }

void ProjEx_Particles::OnHit(const HitInfo&) {
  constexpr double FadeSeconds = 10;
  if (!_particles) return;
  _particles->Tf().SetParent(nullptr);
  _particles->Stop();
  _particles->Object().Destroy(FadeSeconds);
}

void ProjEx_ThrownWeapon::Describe(Fields& f) {
  ProjectileExtension::Describe(f);
  f("mass", _mass);
  f("enemyRepelSpeedScale", _enemyRepelSpeedScale);
}

void ProjEx_ThrownWeapon::OnHit(const HitInfo& hit) {
  const bool onCharacter = hit.HitHealth && hit.Collider && hit.Collider->FindAbove<CharacterBase>();
  if (auto weapon = _projectile->Weapon.As<MeleeWeapon>(); weapon && hit.Collider && !onCharacter)
    weapon->PlayEnvironmentHitFx(*hit.Collider, {hit.Point, hit.Normal});
  if (Find<RigidBody>()) return;

  for (auto collider : FindAllBelow<Collider>(true)) collider->SetTrigger(false);
  auto& body = Object().Add<RigidBody>();
  body.SetMass(_mass);
  if (onCharacter)
    RepelFrom(hit, body);
  else
    body.SetVelocity(_projectile->Velocity);
}

void ProjEx_ThrownWeapon::RepelFrom(const HitInfo& hit, RigidBody& body) const {
  constexpr float AtTheCentreSquared = 1e-4f;
  const Vec3 velocity = _projectile->Velocity, outwards = Flat(hit.Point - hit.Collider->WorldBounds().Center());
  const Vec3 normal = Normalized(LengthSquared(outwards) < AtTheCentreSquared ? -Flat(velocity) : outwards);
  body.SetVelocity((velocity - normal * (2 * Dot(velocity, normal))) * _enemyRepelSpeedScale);
  body.SetAngularVelocity(RandomSpin());
  Object().SetLayer(Layers::Index("ragdoll"), true);
}
