// The ways out of play. Each asks the player first.
#pragma once
#include <cstdint>

#include "engine/core/task.hpp"
#include "engine/localisation/loc_string.hpp"

class WindowBase;

enum class DungeonLeaveWay : uint8_t { Teleport, Settings, Gate };

namespace GameExit {
bool InDungeon();
LocString Label();  // of the button that does the next

// `closeFirst` is closed before a dungeon is left; on the way to the menu it goes with the scene.
Task<> ExitToMenuOrLeaveDungeonAsync(DungeonLeaveWay way, Ref<WindowBase> closeFirst = nullptr);
Task<> QuitAsync();
}  // namespace GameExit
