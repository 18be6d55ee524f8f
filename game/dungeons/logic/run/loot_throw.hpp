// How a chest scatters its items around a target: each next one lands a golden angle further round it, and further out
// until it is `spread` away.
#pragma once

namespace LootThrow {

struct Offset {
  double X, Z;
};
struct Velocity {
  double X, Y, Z;
};

// Where item number `index` lands around the target, in metres and never farther than `spread`.
Offset SpreadOffset(int index, double startAngle, double spread);

// The velocity that carries an item over a distance in the given time of flight.
Velocity LaunchVelocity(double dx, double dy, double dz, double seconds, double gravityY);

}  // namespace LootThrow
