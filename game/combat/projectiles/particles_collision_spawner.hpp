// Leaves an object for a while wherever a particle of an effect lands, such as a cloud of poison.
#pragma once
#include "engine/scene/scene_object.hpp"

class AudioEffect;
class ParticleCollisionEventHandler;
class Template;

class ParticlesCollisionSpawner : public Component {
 public:
  Event<SceneObject&> SpawnedInstance;

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void SpawnAt(Vec3 point);

  Ref<ParticleCollisionEventHandler> _collisions;
  float _spawnedInstanceLifetime = 5;
  Ptr<Template> _template;
  Ptr<AudioEffect> _sfx;
};
