// What shots and throws have in common, whoever makes them.
#pragma once
#include "engine/core/ref.hpp"
#include "engine/math/vector.hpp"

class Projectile;
class Weapon;

namespace Shots {
void CountFor(Weapon& weapon, Projectile& shot);  // each hit of the shot is told as one of the weapon
Vec3 Aside(Vec3 direction);                       // for one more beside the first: a few degrees off
}  // namespace Shots
