// Turns the spots where something grows into a few circles for the map. Each circle contains all its spots, but none at
// its centre: the hero still has to look for them. The same spots and seed give the same circles on every device, in
// whatever order the spots come.
#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "engine/core/guid.hpp"

struct GuideCircleSpot {
  Guid Id;
  std::string Scene;  // spots of different scenes never share a circle
  double X = 0, Z = 0;
};

struct GuideCircleLimits {
  double MinRadius, MaxRadius;  // MaxRadius counts only for circles with several spots
  double Margin;                // between the spots and the edge
  double MinOffset, MaxOffset;  // off the spots' centre, as a share of the radius; less if Margin leaves no room
};

struct GuideCircleGroup {
  std::string Scene;
  double X = 0, Z = 0, Radius = 0;
  std::vector<Guid> Members;  // sorted
};

namespace GuideCircleGroups {
std::vector<GuideCircleGroup> Group(std::vector<GuideCircleSpot> spots, const GuideCircleLimits& limits, int64_t seed);

struct Entry {
  int Count;
  double Distance;
};
int Busiest(std::span<const Entry> circles);  // index of the fullest circle, then the nearest; -1 if all are empty
}  // namespace GuideCircleGroups
