// Land as a few hills, with sea around it.
#pragma once
#include <vector>

#include "engine/math/vector.hpp"

class Fields;

struct Hill {
  Vec2 At;
  float Radius = 20, Height = 5;  // Height: below 0 for hollows
  float Flat = 0;                 // the share of the radius that is level on top

  void Describe(Fields& f);
};

struct Terrain {
  std::vector<Hill> Hills;
  float Base = -3;         // where there are no hills
  float Roughness = 0.4f;  // metres
  float SeaLevel = 0;

  float Height(Vec2 at) const;
  Vec3 Normal(Vec2 at) const;
  void Describe(Fields& f);
};
