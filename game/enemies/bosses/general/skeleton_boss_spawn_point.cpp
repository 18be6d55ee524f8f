#include "game/enemies/bosses/general/skeleton_boss_spawn_point.hpp"

#include "engine/data/types.hpp"
#include "engine/particles/particle_system.hpp"
#include "game/combat/health/health.hpp"
#include "game/effects/particles_attractor.hpp"
#include "game/world/mechanisms/env_torch.hpp"

REGISTER_TYPE(SkeletonBossSpawnPoint);

void SkeletonBossSpawnPoint::Describe(Fields& f) {
  f("idleParticles", _idleParticles, Fill::Required);
  f("healParticles", _healParticles, Fill::Required);
  f("attractor", _attractor, Fill::Child);
  f("torch", _torch);
}

void SkeletonBossSpawnPoint::OnCreated() {
  _idleParticles->Stop();
  _healParticles->Stop();
  if (_torch) {
    _torch->Flag().ValueChanged.Add(this, [this](const auto&) { StateChanged(); });
    StateChanged();
    if (const Ref<Health> stand = _torch->Find<Health>())
      stand->Death.Add(this, [this](const DamageTakenEventArgs&) { return ActivateAfterDeath(); });
  }
  _attractor->DissolvedThisFrame.Add(this, [this](int) { OnArrival(); });
}

bool SkeletonBossSpawnPoint::IsActive() const { return !_torch || !_torch->Flag(); }

void SkeletonBossSpawnPoint::Activate() {
  if (IsActive()) _idleParticles->Play();
}

void SkeletonBossSpawnPoint::StateChanged() {
  if (IsActive()) return;
  _idleParticles->Stop();
  Deactivated.RaiseGuarded();
}

Task<> SkeletonBossSpawnPoint::ActivateAfterDeath() {
  co_await Wait::Seconds(1, this);
  Activate();
}

void SkeletonBossSpawnPoint::Heal(Health& health) {
  _healTarget = &health;
  _attractor->AttractTo = &health.Tf();
  _healParticles->Play();
}

// A stream that lasts 1 s heals a tenth of the maximum health in all, if its particles arrive one by one. A dead
// general isn't healed: that would bring him back to life.
void SkeletonBossSpawnPoint::OnArrival() {
  constexpr float StreamShare = 0.1f;
  if (!_healTarget || !_healTarget->IsAlive()) return;
  const float rate = _healParticles->Emission.RateOverTime.Max;
  _healAmount += float(_healTarget->MaxValue()) * StreamShare / rate * _healParticles->Main.Duration;
  if (_healAmount <= 1) return;
  const int whole = int(_healAmount);
  _healAmount -= float(whole);
  _healTarget->Heal(whole);
}
