// Updates the current hero's save to this version of the game, each time he spawns.
#pragma once
#include "engine/core/task.hpp"

namespace SaveFixes {
void MigrateWaitingLoot();            // call it before any of this loot is laid out
void MigrateItemsDropInitializers();  // runs the drop initializers that haven't run yet on the hero's items
Task<> MigrateSaves();

// Gives a seal for each five-star item that the hero owned before there were seals. Runs once for each hero.
Task<> TryReceiveSealForEachFiveStarItem();
}  // namespace SaveFixes
