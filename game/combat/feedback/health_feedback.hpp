// Sounds and remains for props that have no code of their own.
#pragma once
#include <vector>

#include "engine/assets/template.hpp"

class AudioEffect;
class Health;
class ParticleSystem;

class HealthFx : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void OnDeath();

  Ref<Health> _health;
  Ptr<AudioEffect> _damageSfx, _deathSfx;
  Ptr<Template> _deathVfx;
  bool _destroyOnDeath = false;
};

// Lets particles finish after the death of their object, instead of vanishing with it.
class HealthParticles : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ref<Health> _health;
  std::vector<Ref<ParticleSystem>> _particles;
};
