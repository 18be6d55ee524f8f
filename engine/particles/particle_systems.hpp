// The particle systems that are switched on, and their turn in each frame.
#pragma once
#include <cstdint>

class ParticleSystem;

class ParticleSystems {
 public:
  static uint64_t Add(ParticleSystem& system);  // returns its number in the order of waking
  static void Remove(ParticleSystem& system);
  static void StepAll();
};
