// Which enemies the hero's shield pushes when he runs or walks behind it.
#pragma once
#include "game/enemies/framework/ai.hpp"

namespace ShieldPush {
inline bool IsPushable(const AI& enemy) {
  return enemy.Running() && enemy.Health()->IsAlive() && enemy.Faction() != Faction::Humans && !enemy.IsSummoned &&
         !enemy.IsRooted() && !enemy.IsFrozenOrPetrified() && enemy.CanBeShoved() && !enemy.BouncesKicks() &&
         !enemy.IsBoss();
}

// Whether an enemy is within `reach` and ahead. `way` leads to it, from the hero or from another enemy.
inline bool IsAhead(Vec3 way, float reach, Vec3 direction, float halfAngle) {
  constexpr float SamePlace = 0.01f;
  const float distance = Length(way);
  return distance <= reach && (distance < SamePlace || Angle(direction, way) <= halfAngle);
}
}  // namespace ShieldPush
