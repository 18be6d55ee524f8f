// How near the hero must come to reveal a thing of which only the reflection is seen.
#pragma once
#include "engine/math/vector.hpp"

namespace EchoesReflectionRules {
inline constexpr float RevealReach = 1.6f, RevealHeight = 2;

inline bool Reveals(Vec3 hero, Vec3 spot) {
  return std::abs(hero.Y - spot.Y) <= RevealHeight && Length(Flat(hero - spot)) <= RevealReach;
}
}  // namespace EchoesReflectionRules
