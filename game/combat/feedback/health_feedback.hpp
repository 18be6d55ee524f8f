// What gives a prop or a simple creature its sounds and leftovers, without any code of its own.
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

// Lets the particles of the dead play out instead of vanishing with them.
class HealthParticles : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ref<Health> _health;
  std::vector<Ref<ParticleSystem>> _particles;
};
