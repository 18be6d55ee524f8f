/*
 * Reacts to the DamageTaken and Death events of a Health with sounds, remains and particles;
 * nothing here runs per frame. HealthBase raises DamageTaken before Death, so a killing hit plays
 * both sounds.
 */
#include "game/combat/feedback/health_feedback.hpp"

#include "engine/particles/particle_system.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/combat/health/health.hpp"

REGISTER_TYPE(HealthFx);
REGISTER_TYPE(HealthParticles);

namespace {
constexpr double DeathVfxSeconds = 10;
}

void HealthFx::Describe(Fields& f) {
  f("health", _health, Fill::Self);
  f("damageSfx", _damageSfx);
  f("deathSfx", _deathSfx);
  f("destroyOnDeath", _destroyOnDeath);
  f("deathVfx", _deathVfx);
}

void HealthFx::OnCreated() {
  _health->DamageTaken.Add(this,
                           [this](const DamageTakenEventArgs&) { SoundManager::PlaySfx(Tf().Position(), _damageSfx); });
  _health->Death.Add(this, [this](const DamageTakenEventArgs&) { OnDeath(); });
}

void HealthFx::OnDeath() {
  SoundManager::PlaySfx(Tf().Position(), _deathSfx);
  // The remains become a sibling of the prop, not a child, so that they outlive its destruction
  // below.
  if (auto remains = Effects::Play(_deathVfx, {Tf().Position(), Tf().Rotation()}, DeathVfxSeconds, Tf().Parent()))
    remains->Tf().SetLocalScale(Tf().LocalScale());
  if (_destroyOnDeath) Object().Destroy();
}

void HealthParticles::Describe(Fields& f) {
  f("health", _health, Fill::Self);
  f("particles", _particles);
}

void HealthParticles::OnCreated() {
  _health->Death.Add(this, [this](const DamageTakenEventArgs&) {
    for (auto particles : _particles) {
      if (!particles) continue;
      particles->Stop();
      // Detached, or the system would be destroyed together with its parent.
      particles->Tf().SetParent(nullptr);
      // Long enough for a particle emitted just before Stop to live out its time.
      particles->Object().Destroy(particles->Main.StartLifetime.Max);
    }
  });
}
