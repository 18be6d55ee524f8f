/*
 * Steers the live particles towards a target whenever their system has stepped. Attract sets
 * velocity and position itself, ends the life of those within DissolveRange and counts them.
 * OnFrame empties that count into one event, however many steps added to it.
 */
#include "game/effects/particles_attractor.hpp"

#include "engine/data/types.hpp"
#include "engine/particles/particle_system.hpp"

REGISTER_TYPE(ParticlesAttractor);

namespace {
constexpr float OnTarget = 0.01f;

// A random number from 0 to just below 1, the same throughout a particle's life.
float ChanceOf(uint32_t seed) {
  seed ^= seed << 13;
  seed ^= seed >> 17;
  seed ^= seed << 5;
  // The upper 23 bits become the fraction of a float between 1 and 2, and taking 1 off moves the
  // range down to 0.
  return std::bit_cast<float>(0x3F800000u | seed >> 9) - 1;
}
}  // namespace

void ParticlesAttractor::OnEnabled() {
  _stepped = Find<ParticleSystem>()->Stepped.Subscribe(this, &ParticlesAttractor::Attract);
}

void ParticlesAttractor::OnFrame() {
  if (int count = std::exchange(_dissolvedCount, 0)) DissolvedThisFrame.Raise(count);
}

void ParticlesAttractor::Attract(ParticleSystem& particles, float seconds) {
  if (!AttractTo) return;
  const Vec3 target = AttractTo->Position();
  for (Particle& particle : particles.Live()) {
    const float distance = Distance(particle.Position, target);
    // Must come before the direction is worked out, which divides by the distance.
    if (distance < OnTarget) {
      particle.Velocity = {};
      continue;
    }
    const float duration = LerpUnclamped(AttractionDurationMin, AttractionDurationMax, ChanceOf(particle.Seed));
    // The speed falls as the particle comes closer, down to MinSpeed: with a duration of 2.5, a
    // distance of 20 gives 8, but 10 gives 4, which is raised to 5.
    const float speed = std::max(distance / duration, MinSpeed);
    // With a factor of 0.3, an age of 0.02 gives 0.02 * 100 * 0.3 = 0.6 of full speed.
    const float ramp = Clamp01(particle.Age * 100 * AccelerationFactor);
    particle.Velocity = (target - particle.Position) / distance * speed * ramp;
    particle.Position += particle.Velocity * seconds;
    if (distance < DissolveRange) {
      particle.Age = 1;
      ++_dissolvedCount;
    }
  }
}

void ParticlesAttractor::Describe(Fields& f) {
  f("attractTo", AttractTo);
  f("dissolveRange", DissolveRange);
  f("attractionDurationMin", AttractionDurationMin);
  f("attractionDurationMax", AttractionDurationMax);
  f("minSpeed", MinSpeed);
  f("accelerationFactor", AccelerationFactor);
}
