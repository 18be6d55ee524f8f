// Bursts that come too often for an object each: one copy of the effect is moved there and fired by hand.
#pragma once
#include "engine/core/ref.hpp"
#include "engine/math/quaternion.hpp"

class ParticleSystem;
class Transform;

// The effect is a system of a template; nothing happens without one. Of its bursts only the counts and the systems'
// start delays are used. Its particles should live in the world's space, or the next burst takes them along.
namespace NonAllocParticles {
void SpawnVfx(Ref<ParticleSystem> effect, Vec3 position, Quat rotation, Vec3 lossyScale = Vec3::One);
void SpawnVfx(Ref<ParticleSystem> effect, Vec3 position, Vec3 up, Vec3 lossyScale = Vec3::One);
void SpawnVfx(Ref<ParticleSystem> effect, Ref<Transform> position);
}  // namespace NonAllocParticles
