// Whom nets and snares can hold in place.
#pragma once
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/enemy_reactions.hpp"

namespace Snaring {
inline bool CanSnare(Ref<AI> enemy) {
  return EnemyClass::IsRegular(enemy) && EnemyReactions::CanReact(enemy) && enemy->Enabled() &&
         !enemy->HitReactionImmunity.IsActive();
}
}  // namespace Snaring
