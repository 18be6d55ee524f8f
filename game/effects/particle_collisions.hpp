// Components that react where particles hit something. Both belong on the object of a particle system that collides.
#pragma once
#include "engine/particles/particle.hpp"
#include "engine/scene/scene_object.hpp"

class AudioEffect;
class ParticleSystem;

class ParticleCollisionEventHandler : public Component {
 public:
  Event<SceneObject&, const ParticleHit&> Collided;  // once for each point

  void OnCreated() override;
  void Describe(Fields& f) override { f("particles", _particles, Fill::Self); }

 private:
  Ref<ParticleSystem> _particles;
};

class ParticleCollisionSfx : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override {
    f("particles", _particles, Fill::Self);
    f("sfx", _sfx);
  }

 private:
  Ref<ParticleSystem> _particles;
  Ptr<AudioEffect> _sfx;
};
