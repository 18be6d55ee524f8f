// Turns the spots where something grows into a few circles for the map. Each holds all its spots, but none in its
// middle: the hero still has to look for them. The same spots and seed give the same circles on every device, in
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
  double MinRadius, MaxRadius;  // the largest counts only for circles with several spots
  double Margin;                // between the spots and the edge
  double MinOffset, MaxOffset;  // how far a circle lies off its spots, as a share of its radius
};

struct GuideCircleGroup {
  std::string Scene;
  double X = 0, Z = 0, Radius = 0;
  std::vector<Guid> Members;  // in their order
};

namespace GuideCircleGroups {
std::vector<GuideCircleGroup> Group(std::vector<GuideCircleSpot> spots, const GuideCircleLimits& limits, int64_t seed);

struct Entry {
  int Count;
  double Distance;
};
int Busiest(std::span<const Entry> circles);  // the fullest, and of those the nearest; -1 if all are empty
}  // namespace GuideCircleGroups
