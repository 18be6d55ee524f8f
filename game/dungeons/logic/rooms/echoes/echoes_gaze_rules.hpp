// Whether the hero looks towards a statue of the quarry. Heights and walls aren't considered here.
#pragma once
#include "engine/math/vector.hpp"

namespace EchoesGazeRules {
inline constexpr float HalfAngle = 55, Range = 14;  // degrees to either side of where he looks, and metres
inline constexpr double CheckSeconds = 0.1;

inline bool InView(Vec3 hero, Vec3 heroForward, Vec3 target, float range = Range) {
  constexpr float MinSqrLength = 0.0001f, OnHisSpot = 0.01f;
  const Vec3 facing = Flat(heroForward), way = Flat(target - hero);
  const float distance = Length(way);
  if (LengthSquared(facing) < MinSqrLength || distance > range) return false;
  return distance < OnHisSpot || Angle(facing, way) <= HalfAngle;
}
}  // namespace EchoesGazeRules
