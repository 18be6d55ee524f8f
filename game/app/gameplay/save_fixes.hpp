// Brings the save of the hero who is played up to date with the game, at each of his spawns.
#pragma once
#include "engine/core/task.hpp"

namespace SaveFixes {
void MigrateItemsDropInitializers();  // for items that he has had since before their definitions got any
Task<> MigrateSaves();
}  // namespace SaveFixes
