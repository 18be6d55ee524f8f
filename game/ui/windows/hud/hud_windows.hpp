// Whether the hero has unlocked the map and the masteries, and functions that open them.
#pragma once
#include "engine/core/task.hpp"

namespace HudWindows {
bool MapUnlocked();
bool MasteriesUnlocked();
Task<> OpenMapAsync();  // the dungeon's map if the hero is in one
Task<> OpenMasteriesAsync();
Task<> TeleportAsync();  // opens the map to choose a target; in a dungeon, asks whether to leave it
}  // namespace HudWindows
