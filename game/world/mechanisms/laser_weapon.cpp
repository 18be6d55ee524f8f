/*
 * Casts a ray along the object's forward axis on every frame, draws the beam up to the first solid
 * hit and, on separate timers, emits sparks, strikes the surroundings through the splash attacker
 * and damages the Health that was hit. The line and the looping hum start in OnEnabled and end in
 * OnDisabled.
 */
#include "game/world/mechanisms/laser_weapon.hpp"

#include "engine/data/types.hpp"
#include "engine/render/line_renderer.hpp"
#include "game/audio/custom_audio_source_3d.hpp"
#include "game/combat/health/health.hpp"
#include "game/enemies/framework/melee_attacker.hpp"

REGISTER_TYPE(LaserWeapon);

void LaserWeapon::OnEnabled() {
  _line->SetEnabled(true);
  _loopSfx = SoundManager::PlaySfx(Tf().Position(), _loopLaserSfx, true);
}

void LaserWeapon::OnDisabled() {
  if (_line) _line->SetEnabled(false);
  // The exchange empties the handle first, so a repeated call finds nothing left to dispose of.
  if (const auto hum = std::exchange(_loopSfx, nullptr)) hum->Dispose();
}

void LaserWeapon::OnFrame() {
  constexpr float BeamLength = 50;
  const Vec3 from = Tf().Position(), forward = Tf().Forward();
  const auto hit = Physics::Ray(from + forward * _offset, forward, BeamLength, Layers::All, Triggers::Ignore);
  _line->SetPoint(0, from);
  _line->SetPoint(1, hit ? hit->Point : from + forward * BeamLength);
  if (!hit) return;

  const Ref<Health> health = hit->Collider->FindAbove<Health>();
  // IsDue stands last because it restarts the timer: without a particle system for this kind of
  // hit, no time is used up.
  if (const auto sparks = health ? _hitHpVfx : _hitEnvVfx; sparks && IsDue(_lastVfxAt, _vfxRate)) Spark(*sparks, *hit);
  if (IsDue(_lastHitAt, _damageRate)) {
    _splash->Tf().SetPosition(hit->Point);
    _splash->Damages = _damage;
    _splash->HitColliders();
  }
  // This timer restarts only when a Health is hit, while the splash timer also runs on walls. A
  // beam that moves from a wall to a body can therefore hurt it at once.
  if (health && IsDue(_lastHitHpAt, _damageRate))
    for (const DamagePair& pair : _damage) health->TakeDamage(pair.TotalValue(), nullptr, {pair.Type});
}

bool LaserWeapon::IsDue(double& lastAt, float rate) {
  if (Time::Now() <= lastAt + rate) return false;
  lastAt = Time::Now();
  return true;
}

void LaserWeapon::Spark(ParticleSystem& sparks, const CastHit& hit) const {
  constexpr float Lift = 0.1f;
  Vec3 turn = Quat::Look(hit.Normal, Vec3::Forward).ToEuler();
  turn.Y = float(Random::Int(0, 180));
  sparks.Emit(1, {.Position = hit.Point + hit.Normal * Lift, .Rotation = turn});
  SoundManager::PlaySfx(hit.Point, _hitSfx);
}

void LaserWeapon::Describe(Fields& f) {
  f("line", _line, Fill::Child);
  f("offset", _offset);
  f("damage", _damage);
  f("damageRate", _damageRate);
  f("vfxRate", _vfxRate);
  f("hitEnvVfx", _hitEnvVfx);
  f("hitHpVfx", _hitHpVfx);
  f("splash", _splash, Fill::Child);
  f("loopLaserSfx", _loopLaserSfx);
  f("hitSfx", _hitSfx);
}
