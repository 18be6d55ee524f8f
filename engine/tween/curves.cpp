#include "engine/tween/curves.hpp"

float Punched(float t, int swings, float elasticity) {
  if (t <= 0 || t >= 1 || swings < 1) return 0;
  float at = t * float(swings), swing = std::floor(at);
  return std::sin((at - swing) * Pi) * (1 - swing / float(swings)) * (int(swing) % 2 ? -elasticity : 1);
}

// Eases from one turning point to the next. There are `Swings` of them; the shake begins and ends at 0.
float Tremor::At(float t, float strength, int axis) const {
  if (t <= 0 || t >= 1 || Swings < 1) return 0;
  auto turningPoint = [&](int swing) {  // depends only on the number, so that the shaking can run backwards
    if (swing == 0 || swing > Swings) return 0.f;
    uint32_t hash = (Seed * 1000 + uint32_t(swing * 3 + axis)) * 0x9E3779B1u;
    hash = (hash ^ hash >> 15) * 0x85EBCA6Bu;
    float anywhere = float((hash ^ hash >> 13) >> 8) / float(1 << 23) - 1, even = swing % 2 ? 1.f : -1.f;
    return Lerp(even, anywhere, Randomness / 90) * (FadesOut ? 1 - float(swing - 1) / float(Swings) : 1);
  };
  float at = t * float(Swings + 1), part = at - std::floor(at);
  return strength * Lerp(turningPoint(int(at)), turningPoint(int(at) + 1), part * part * (3 - 2 * part));
}
