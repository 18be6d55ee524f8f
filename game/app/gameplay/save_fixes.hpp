// Brings the save of the hero who is played up to date with the game, at each of his spawns.
#pragma once
#include "engine/core/task.hpp"

namespace SaveFixes {
void MigrateWaitingLoot();            // before any of it is laid out
void MigrateItemsDropInitializers();  // for items that he got before their definitions had any
Task<> MigrateSaves();

// Once for each hero: for every piece of five stars that he owned before there were seals.
Task<> TryReceiveSealForEachFiveStarItem();
}  // namespace SaveFixes
