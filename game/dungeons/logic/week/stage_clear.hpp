// Writes a cleared run into the dungeon's progress.
#pragma once
#include "game/dungeons/logic/run/objective_run.hpp"
#include "game/dungeons/logic/week/dungeon_progress.hpp"

namespace StageClear {
// Returns the stars that the stage didn't have before. A run that wasn't cleared changes nothing.
StarMask Commit(DungeonProgress& progress, const ObjectiveRun& run, double seconds);
}  // namespace StageClear
