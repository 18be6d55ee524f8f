// All enabled particle systems, and their update in each frame.
#pragma once
#include <cstdint>

class ParticleSystem;

class ParticleSystems {
 public:
  static uint64_t Add(ParticleSystem& system);  // returns a serial number, which seeds the system's random numbers
  static void Remove(ParticleSystem& system);
  static void StepAll();
};
