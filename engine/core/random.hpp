// Random numbers that follow from a seed, the same on every machine: one shared generator, and separate streams.
#pragma once
#include <cstdint>

#include "engine/math/quaternion.hpp"

// The shared generator, for the main thread. Use a RandomStream for what must repeat after a reload.
class Random {
 public:
  static void Seed(uint64_t seed) { _state = seed; }
  static uint64_t State() { return _state; }  // to Seed with later, for the same numbers again

  static int Int(int min, int max);          // excludes `max`, unless it equals `min`
  static float Float(float min, float max);  // both ends are possible
  static float Value() { return Float(0, 1); }

  static Vec2 InCircle();  // anywhere in the circle or sphere of radius 1
  static Vec3 InSphere();
  static Vec3 OnSphere();  // a direction
  static Quat Rotation();

 private:
  static uint32_t Next();
  static inline uint64_t _state = 0;
};

// The same seed must give the same numbers in every version of the game, because saves hold such seeds.
class RandomStream {
 public:
  explicit RandomStream(int32_t seed);

  int32_t Next();                         // from 0 to 2^31 - 2
  double Real();                          // from 0, never 1
  int32_t Int(int32_t min, int32_t max);  // never `max`, unless it equals `min`; throws if it is below
  int32_t Int(int32_t max) { return Int(0, max); }

 private:
  int32_t _words[55];
  int _first = 0, _second = 21;
};
