/*
 * Both components subscribe to the particle system's Hit when they are created and unroll each
 * batch of hits: one raises an event for each point, the other plays a sound there.
 */
#include "game/effects/particle_collisions.hpp"

#include "engine/particles/particle_system.hpp"
#include "game/audio/sound_manager.hpp"

REGISTER_TYPE(ParticleCollisionEventHandler);
REGISTER_TYPE(ParticleCollisionSfx);

void ParticleCollisionEventHandler::OnCreated() {
  _particles->Hit.Add(this, [this](SceneObject& other, std::span<const ParticleHit> hits) {
    for (auto& hit : hits) Collided.Raise(other, hit);
  });
}

void ParticleCollisionSfx::OnCreated() {
  _particles->Hit.Add(this, [this](SceneObject&, std::span<const ParticleHit> hits) {
    for (auto& hit : hits) SoundManager::PlaySfx(hit.Point, _sfx);
  });
}
