// Chance for particles alone: what only decorates must not change what the game's shared source gives next.
#pragma once
#include <cstdint>

#include "engine/math/scalar.hpp"

class ParticleRandom {
 public:
  explicit ParticleRandom(uint64_t seed) : _state(seed) {}

  uint32_t Next() {  // SplitMix64
    uint64_t z = _state += 0x9E3779B97F4A7C15;
    z = (z ^ z >> 30) * 0xBF58476D1CE4E5B9;
    z = (z ^ z >> 27) * 0x94D049BB133111EB;
    return uint32_t((z ^ z >> 31) >> 32);
  }
  float Share() { return float(Next() >> 8) * 0x1p-24f; }  // from 0, never 1
  float Between(float min, float max) { return LerpUnclamped(min, max, Share()); }

 private:
  uint64_t _state;
};
