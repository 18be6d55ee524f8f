// A place from which the general draws health for as long as the torch beside it doesn't burn.
#pragma once
#include "engine/scene/scene_object.hpp"

class EnvTorch;
class Health;
class ParticlesAttractor;
class ParticleSystem;

class SkeletonBossSpawnPoint : public Component {
 public:
  Event<> Deactivated;  // raised when the torch is lit, and at the start if it burns

  bool IsActive() const;
  void Activate();            // starts to glow, unless the torch burns
  void Heal(Health& health);  // sends particles that heal on arrival, even if the torch is lit meanwhile

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void StateChanged();
  void OnArrival();
  Task<> ActivateAfterDeath();

  Ref<ParticleSystem> _idleParticles, _healParticles;
  Ref<ParticlesAttractor> _attractor;
  Ref<EnvTorch> _torch;
  Ref<Health> _healTarget;
  float _healAmount = 0;  // collects fractions until there is a whole point to heal
};
