// Aiming and throwing in space. `gravity` is along y, so negative when it pulls down.
#pragma once
#include <optional>
#include <utility>

#include "engine/math/quaternion.hpp"

namespace PhysicsUtils {
Vec3 CalculatePosition(Vec3 startPosition, Vec3 endPosition, float normalizedTime, float heightMax);  // on an arc
inline Vec3 CalculateDisplacement(Vec3 v0, float t, Vec3 a) { return v0 * t + a * (t * t / 2); }

// The time to cover the distance in a straight line; only the lengths of velocity and acceleration count. Nullopt if
// the distance is 0 or never covered.
std::optional<float> CalculateTime(Vec3 startPoint, Vec3 endPoint, Vec3 initialVelocity, Vec3 acceleration,
                                   bool minimizeTime = true);

struct Launch {
  Vec3 Velocity;
  bool Reaches;  // if false, the target is out of range and Velocity is a throw at 45° towards it
};
Launch TryCalculateVelocity(Vec3 from, Vec3 to, float gravity, float velocityMagnitude, bool minimizeTime = true);
// The same, but if the target is out of range, returns the velocity that hits it after the fallback time.
Vec3 CalculateVelocity(Vec3 from, Vec3 to, float gravity, float velocityMagnitude, float fallbackTimeDuration,
                       bool minimizeTime = true);
Vec3 CalculateVelocity(Vec3 from, Vec3 to, float gravity, float flyingTime);

Vec2 From3D(Vec3 from, Vec3 to);  // `to` in the vertical plane through both points, with `from` as its origin
Vec3 To3DVelocity(Vec2 velocity, Vec3 from, Vec3 to);

// Where to aim at a moving target. The time is 0 for a target that stands still or can't be caught.
float FirstOrderInterceptTime(float shotSpeed, Vec3 targetRelativePosition, Vec3 targetRelativeVelocity);
Vec3 FirstOrderIntercept(Vec3 shooterVelocity, Vec3 targetPosition, Vec3 targetVelocity, float time);
Vec3 FirstOrderIntercept(Vec3 shooterPosition, Vec3 shooterVelocity, float shotSpeed, Vec3 targetPosition,
                         Vec3 targetVelocity);
Vec3 FirstOrderIntercept(Vec3 shooterPosition, Vec3 shooterVelocity, float shotSpeed, Vec3 targetPosition,
                         Vec3 targetVelocity, Vec3 targetAcceleration);

bool Intersects(Vec3 centerA, Vec3 sizeA, Quat rotationA, Vec3 centerB, Vec3 sizeB, Quat rotationB);  // two boxes
}  // namespace PhysicsUtils
