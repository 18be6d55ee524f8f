// Whether the hero may use the map and the masteries yet, and the ways into them.
#pragma once
#include "engine/core/task.hpp"

namespace HudWindows {
bool MapUnlocked();
bool MasteriesUnlocked();
Task<> OpenMapAsync();  // of the dungeon, if he is in one
Task<> OpenMasteriesAsync();
Task<> TeleportAsync();  // by the map; in a dungeon it asks whether he wants to leave
}  // namespace HudWindows
