// Brings the save of the hero who is played up to date with the game, at each of his spawns.
#pragma once
#include "engine/core/task.hpp"

namespace SaveFixes {
void MigrateItemsDropInitializers();  // for items that he got before their definitions had any
Task<> MigrateSaves();
}  // namespace SaveFixes
