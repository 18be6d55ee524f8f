// How near the hero must come to what hides behind its reflection.
#pragma once
#include "engine/math/vector.hpp"

namespace EchoesReflectionRules {
inline constexpr float RevealReach = 1.6f, RevealHeight = 2;

inline bool Reveals(Vec3 hero, Vec3 spot) {
  return std::abs(hero.Y - spot.Y) <= RevealHeight && Length(Flat(hero - spot)) <= RevealReach;
}
}  // namespace EchoesReflectionRules
