// The route of a ferry over the water, measured from the pier. Heights are ignored.
#pragma once
#include <vector>

#include "engine/scene/transform.hpp"

class HewnCaveFerryRoute {
 public:
  void LeadThrough(const std::vector<Ref<Transform>>& points);
  float LengthTo(int point) const;
  Vec3 At(float metres) const;  // clamped to the ends of the route

 private:
  std::vector<Vec3> _points;
  std::vector<float> _lengths;  // up to each point
};
