// Where enemies land when they leap down on the hero. Metres and degrees.
#pragma once
#include "engine/math/quaternion.hpp"

namespace EchoesAmbushRules {
inline constexpr float DropMin = 2, DropMax = 4, DropDistance = 3;  // from the hero
inline constexpr float DropSpread = 35;                             // within the first pair; the next ones are wider
inline constexpr int RangedFrom = 5;                                // the first floor where a cobra shoots

// Returns a point on the side of the hero from which the enemy comes. The first two enemies land left and right of that
// direction, each next pair further apart and nearer to him.
inline Vec3 DropTarget(Vec3 hero, Vec3 perch, int index) {
  constexpr float Above = 0.01f, Nearer = 0.4f;
  const Vec3 offset = Flat(perch - hero);
  const Vec3 towardsPerch = LengthSquared(offset) < Above ? Vec3::Forward : Normalized(offset);
  const int pair = index / 2;
  const float yaw = (index % 2 == 0 ? 0.5f : -0.5f) * DropSpread * float(pair + 1);
  const float distance = std::clamp(DropDistance - Nearer * float(pair), DropMin, DropMax);
  return hero + Quat::AngleAxis(yaw, Vec3::Up) * towardsPerch * distance;
}

// How many of a spot's cobras shoot. They are its last ones.
inline int RangedCobras(int floor) { return floor >= RangedFrom ? 1 : 0; }
}  // namespace EchoesAmbushRules
