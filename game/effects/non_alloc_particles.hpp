// Bursts that come too often for an object each: one copy of an effect is moved to each burst's place and fired there.
#pragma once
#include "engine/core/ref.hpp"
#include "engine/math/quaternion.hpp"

class ParticleSystem;
class Transform;

// The effect is a system of a template; nothing happens if it is null. Of its emission and timing, only the
// counts of the bursts and the start delays of its systems are used. Its particles should be simulated in world space,
// or the next burst takes them along.
namespace NonAllocParticles {
void SpawnVfx(Ref<ParticleSystem> effect, Vec3 position, Quat rotation, Vec3 lossyScale = Vec3::One);
void SpawnVfx(Ref<ParticleSystem> effect, Vec3 position, Vec3 up, Vec3 lossyScale = Vec3::One);
void SpawnVfx(Ref<ParticleSystem> effect, Ref<Transform> position);
}  // namespace NonAllocParticles
