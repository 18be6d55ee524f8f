// An enemy whose turning is blocked neither shoots nor casts behind itself.
#pragma once
#include "game/enemies/framework/ai.hpp"

class EnemyFacingLock {
 public:
  static bool IsBehind(Ref<AI> enemy, Vec3 point) { return enemy && LeadsBack(*enemy, point - enemy->Tf().Position()); }

  // The direction as it is; or, if it leads behind such a shooter, one of the same length straight ahead and level.
  static Vec3 InFront(Ref<AI> shooter, Vec3 direction) {
    if (!shooter || !LeadsBack(*shooter, direction)) return direction;
    return Normalized(Flat(shooter->Tf().Forward())) * Length(direction);
  }

 private:
  static bool LeadsBack(const AI& enemy, Vec3 direction) {
    return enemy.TurnsBlocked() && Dot(Flat(enemy.Tf().Forward()), direction) < 0;
  }
};
