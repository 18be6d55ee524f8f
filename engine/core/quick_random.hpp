// Fast random numbers from a seed of their own, which don't change those of Random: for particles, noise and the like.
// Workers may use it too.
#pragma once
#include <cstdint>

class QuickRandom {
 public:
  explicit QuickRandom(uint64_t seed = 0) : _state(seed) {}
  static uint32_t Next(uint64_t& state) {  // SplitMix64
    uint64_t z = state += 0x9E3779B97F4A7C15;
    z = (z ^ z >> 30) * 0xBF58476D1CE4E5B9;
    z = (z ^ z >> 27) * 0x94D049BB133111EB;
    return uint32_t((z ^ z >> 31) >> 32);
  }

  uint32_t Next() { return Next(_state); }
  float Share() { return float(Next() >> 8) * 0x1p-24f; }  // from 0, never 1
  float Between(float min, float max) { return min + (max - min) * Share(); }

 private:
  uint64_t _state;
};
