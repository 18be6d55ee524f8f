// Traps of a dungeon hurt the hero at least this much, whatever he wears, unless he blocks the hit. Damage over time
// has no minimum.
#pragma once
#include "engine/core/ref.hpp"

class DungeonLevelStageSettings;

namespace DungeonTrapMinimumDamage {
inline constexpr int Default = 40;

int MinimumOf(Ref<DungeonLevelStageSettings> stage);
int CurrentMinimum();  // 0 outside a run
}  // namespace DungeonTrapMinimumDamage
