// What shots and throws have in common, whoever makes them.
#pragma once
#include "engine/core/ref.hpp"
#include "engine/math/vector.hpp"

class Projectile;
class Weapon;

namespace Shots {
void CountFor(Weapon& weapon, Projectile& shot);  // reports each hit of the shot as a hit of the weapon
Vec3 Aside(Vec3 direction);                       // for an extra shot: a few degrees off the first
}  // namespace Shots
