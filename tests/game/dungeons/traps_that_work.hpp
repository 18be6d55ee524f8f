// Whether a trap works: plans count only those that do. Some traps have rusted, and some spots have only one of two
// possible traps.
#pragma once
#include "game/dungeons/traps/dungeon_harpy_plate.hpp"
#include "game/dungeons/traps/dungeon_trap_marker.hpp"
#include "game/dungeons/traps/moving/dungeon_trap_spear_spikes.hpp"
#include "game/dungeons/traps/moving/dungeon_trap_spear_spikes_randomizer.hpp"

inline bool IsTrapThatWorks(const DungeonTrapMarker& trap) {
  if (const auto spears = trap.Find<DungeonTrapSpearSpikes>()) return spears->IsActive();
  const auto harpys = trap.Find<DungeonHarpyPlate>();
  return !harpys || !harpys->Spot() || trap.Object().ActiveSelf();
}
