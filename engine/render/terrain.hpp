// Land as a few hills, with sea around it.
#pragma once
#include <vector>

#include "engine/math/vector.hpp"

class Fields;

struct Hill {
  Vec2 At;
  float Radius = 20, Height = 5;  // below 0 for hollows
  float Flat = 0;                 // the share of the radius that is level on top

  void Describe(Fields& f);
};

// Ground that is brought to the height of a line: a road or a ramp, or around a single point a terrace.
struct Levelling {
  std::vector<Vec3> Points;
  float Width = 3;
  float Bank = 3;       // beside it the ground goes back to its own height over so many metres
  bool IsWorn = false;  // bare earth, where nothing grows

  struct Nearest {
    float Outside, Height;  // how far beyond its edge a place lies, below 0 on it; the line's height there
  };
  Nearest At(Vec2 at) const;
  void Describe(Fields& f);
};

struct Terrain {
  std::vector<Hill> Hills;
  std::vector<Levelling> Levellings;  // later ones over earlier ones
  float Base = -3;         // where there are no hills
  float Roughness = 0.4f;  // metres
  float SeaLevel = 0;

  float Height(Vec2 at) const;
  Vec3 Normal(Vec2 at) const;
  float Wear(Vec2 at) const;  // 1 on a road, 0 away from it
  void Describe(Fields& f);
};
