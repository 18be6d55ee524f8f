// How a thrown axe flies: the arc that ends at its aim, and the turns that bring its edge there first.
#pragma once
#include "engine/math/vector.hpp"

namespace AxeFlight {
Vec3 LaunchVelocity(Vec3 from, Vec3 to, float speed);
Vec3 SpinAxis(Vec3 flatSide, Vec3 flight);  // the way its flat side looks, as far as it tumbles forward about that
float ContactTime(Vec3 centre, Vec3 aim, float speed, float reach);  // `reach`: how far before the aim it touches

// The speed of spin nearest to the wanted one, in radians a second, with which the edge leads at the contact. `edge` is
// seen from the centre.
float TimedSpin(Vec3 edge, Vec3 axis, Vec3 velocity, float contactTime, float spin);
}  // namespace AxeFlight
