// Whom a shield moves when the hero runs or leans behind it.
#pragma once
#include "game/enemies/framework/ai.hpp"

namespace ShieldPush {
inline bool IsPushable(const AI& enemy) {
  return enemy.Running() && enemy.Health()->IsAlive() && enemy.Faction() != Faction::Humans && !enemy.IsSummoned &&
         !enemy.IsRooted() && !enemy.IsFrozenOrPetrified() && enemy.CanBeShoved() && !enemy.BouncesKicks() &&
         !enemy.IsBoss();
}

// Whether one who stands `way` off is close enough, and ahead.
inline bool IsAhead(Vec3 way, float reach, Vec3 direction, float halfAngle) {
  constexpr float SamePlace = 0.01f;
  const float distance = Length(way);
  return distance <= reach && (distance < SamePlace || Angle(direction, way) <= halfAngle);
}
}  // namespace ShieldPush
