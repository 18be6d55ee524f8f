// Interfaces of objects that blades or arrows treat in a special way. They are looked up on the collider's object and
// its parents.
#pragma once
#include "engine/math/vector.hpp"

class ISparedByWeapons {  // blades don't hit them: people to talk to
 public:
  virtual ~ISparedByWeapons() = default;
};

class IShakenByWeapons {  // looked up only on the trigger's own object, such as a bush
 public:
  virtual ~IShakenByWeapons() = default;
  virtual void Shake(Vec3 direction, float volume) = 0;
};

class ICarriesProjectiles {  // projectiles that stick in such an object move with it
 public:
  virtual ~ICarriesProjectiles() = default;
};
