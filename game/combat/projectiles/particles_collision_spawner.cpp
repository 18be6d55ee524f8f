#include "game/combat/projectiles/particles_collision_spawner.hpp"

#include "engine/data/types.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/effects/particle_collisions.hpp"

REGISTER_TYPE(ParticlesCollisionSpawner);

void ParticlesCollisionSpawner::Describe(Fields& f) {
  f("collisions", _collisions, Fill::Self);
  f("spawnedInstanceLifetime", _spawnedInstanceLifetime);
  f("template", _template, Fill::Required);
  f("sfx", _sfx);
}

void ParticlesCollisionSpawner::OnCreated() {
  _collisions->Collided.Add(this, [this](SceneObject&, const ParticleHit& hit) { SpawnAt(hit.Point); });
}

void ParticlesCollisionSpawner::SpawnAt(Vec3 point) {
  SoundManager::PlaySfx(point, _sfx);
  SpawnedInstance.RaiseGuarded(*Effects::Play(_template, point, _spawnedInstanceLifetime));
}
