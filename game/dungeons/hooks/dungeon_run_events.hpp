// What the hero does that the objectives of a dungeon run count.
#pragma once
#include "game/dungeons/hooks/dungeon_hooks.hpp"

namespace DungeonRunEvents {
inline Event<> PotionWasUsed;  // only during a run

inline void PotionUsed() {
  if (DungeonHooks::IsRunActive()) PotionWasUsed.RaiseGuarded();
}
}  // namespace DungeonRunEvents
