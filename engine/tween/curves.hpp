// The shapes of movements that are more than a way from one value to another.
#pragma once
#include <cstdint>

#include "engine/math/vector.hpp"

// Swings out and back `swings` times within 0 to 1, each time less far, the first time to 1. Every other swing goes to
// the other side, by the part `elasticity`.
float Punched(float t, int swings, float elasticity);

// Trembles about 0 and ends there.
struct Tremor {
  int Swings = 10;
  float Randomness = 90;  // in degrees: 0 swings to and fro, 90 and more goes anywhere
  bool FadesOut = true;
  uint32_t Seed = ++_count;  // every one trembles in its own way

  float At(float t, float strength, int axis = 0) const;  // t from 0 to 1
  Vec2 At(float t, Vec2 strength) const { return {At(t, strength.X, 0), At(t, strength.Y, 1)}; }
  Vec3 At(float t, Vec3 strength) const { return {At(t, strength.X, 0), At(t, strength.Y, 1), At(t, strength.Z, 2)}; }

 private:
  static inline uint32_t _count = 0;
};
