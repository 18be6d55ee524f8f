// Curves for movements that end where they began: swinging and shaking.
#pragma once
#include <cstdint>

#include "engine/math/vector.hpp"

// Returns an offset that swings out and back `swings` times while t runs from 0 to 1. The first swing reaches 1, each
// further one less. Every second swing goes below 0, scaled by `elasticity`.
float Punched(float t, int swings, float elasticity);

// A random shake around 0, which also ends at 0.
struct Tremor {
  int Swings = 10;
  float Randomness = 90;  // in degrees; 0: swings regularly to and fro, 90: fully random
  bool FadesOut = true;
  uint32_t Seed = ++_count;  // by default different for each Tremor

  float At(float t, float strength, int axis = 0) const;  // t from 0 to 1
  Vec2 At(float t, Vec2 strength) const { return {At(t, strength.X, 0), At(t, strength.Y, 1)}; }
  Vec3 At(float t, Vec3 strength) const { return {At(t, strength.X, 0), At(t, strength.Y, 1), At(t, strength.Z, 2)}; }

 private:
  static inline uint32_t _count = 0;
};
