// What things in the world may be, as far as blades and arrows care. Each is looked for on a collider or above.
#pragma once
#include "engine/math/vector.hpp"

class ISparedByWeapons {  // those who are talked to
 public:
  virtual ~ISparedByWeapons() = default;
};

class IShakenByWeapons {  // on a trigger's own object: a bush
 public:
  virtual ~IShakenByWeapons() = default;
  virtual void Shake(Vec3 direction, float volume) = 0;
};

class ICarriesProjectiles {  // what sticks in it goes with it: a crate that breaks
 public:
  virtual ~ICarriesProjectiles() = default;
};
