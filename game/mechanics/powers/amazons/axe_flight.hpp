// Computes the flight of a thrown axe: an arc to its target, and a spin that makes the edge hit first.
#pragma once
#include "engine/math/vector.hpp"

namespace AxeFlight {
Vec3 LaunchVelocity(Vec3 from, Vec3 to, float speed);
// The axis about which the axe tumbles forwards: `flatSide`, made perpendicular to `flight`.
Vec3 SpinAxis(Vec3 flatSide, Vec3 flight);
// Seconds until the axe is `reach` metres in front of its aim.
float ContactTime(Vec3 centre, Vec3 aim, float speed, float reach);

// Returns the spin speed nearest to `spin`, in radians a second, at which the edge points ahead when the axe hits.
// `edge` is relative to the axe's centre of mass.
float TimedSpin(Vec3 edge, Vec3 axis, Vec3 velocity, float contactTime, float spin);
}  // namespace AxeFlight
