// Throws in an upright plane: x is the way over the ground, y is up, and `resistance` is a constant acceleration.
#pragma once
#include "engine/math/vector.hpp"

namespace Physics2D {
template <class V> V GetDisplacement(V v0, float t, V a) { return v0 * t + a * (t * t / 2); }
template <class V> V GetVelocity(V v0, float t, V a) { return v0 + a * t; }
float GetTime(float s, float v0, float a);  // until `s` is first covered; 0 if it never is

struct Launch {
  Vec2 Velocity;
  bool Reaches;  // else the velocity is that of the farthest throw towards the target
};
// At this speed there are two ways to a target in reach: the quick, flat one, and the lob.
Launch TryGetVelocity(Vec2 startPosition, Vec2 targetPosition, float absoluteVelocity, Vec2 resistance,
                      bool minimizeTime);
Vec2 GetVelocity(Vec2 startPosition, Vec2 targetPosition, float time, Vec2 resistance);  // to arrive after that time

// Where to aim at what moves; where it is now if the bullet can't catch it.
Vec2 CalculateLeadTargetPoint(Vec2 shooter, float bulletSpeed, Vec2 target, Vec2 targetVelocity);
}  // namespace Physics2D
