// Trajectories in a vertical plane: x is the distance over the ground, y is up, and `resistance` is a constant
// acceleration.
#pragma once
#include "engine/math/vector.hpp"

namespace Physics2D {
template <class V> V GetDisplacement(V v0, float t, V a) { return v0 * t + a * (t * t / 2); }
template <class V> V GetVelocity(V v0, float t, V a) { return v0 + a * t; }
float GetTime(float s, float v0, float a);  // the time until `s` is first reached; 0 if it never is

struct Launch {
  Vec2 Velocity;
  bool Reaches;  // if false, the target is out of range and Velocity is a throw at 45° towards it
};
// Returns the velocity of magnitude `absoluteVelocity` that hits the target. There are two trajectories to a target in
// range: a quick, flat one (`minimizeTime`) and a slow, high one.
Launch TryGetVelocity(Vec2 startPosition, Vec2 targetPosition, float absoluteVelocity, Vec2 resistance,
                      bool minimizeTime);
Vec2 GetVelocity(Vec2 startPosition, Vec2 targetPosition, float time, Vec2 resistance);  // to arrive after `time`

// Where to aim at a moving target; its present position if the bullet can't catch it.
Vec2 CalculateLeadTargetPoint(Vec2 shooter, float bulletSpeed, Vec2 target, Vec2 targetVelocity);
}  // namespace Physics2D
