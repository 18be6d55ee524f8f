// Leaves play: to the menu, out of a dungeon, or out of the game. If the player chose to leave, he must confirm it.
#pragma once
#include <string_view>

#include "engine/core/task.hpp"
#include "engine/localisation/loc_string.hpp"
#include "game/dungeons/launcher/dungeon_leave_confirmation.hpp"

class WindowBase;

namespace GameExit {
inline constexpr std::string_view ExitToMenuLoadingName = "exit to menu";

bool InDungeon();
LocString Label();  // of the button that calls the function below

// The window `closeFirst` is closed before a dungeon is left. An exit to the menu destroys it with the scene.
Task<> ExitToMenuOrLeaveDungeonAsync(DungeonLeaveWay way, Ref<WindowBase> closeFirst = nullptr);
Task<> QuitAsync();
void ExitToMenuAtOnce();  // without asking the player, since play can't go on
// Awaits a load that play can't begin without. If it fails, the menu opens, and the player is told there. But he isn't
// told of a missing content pack, since he has already been asked to download it.
Task<> OrToMenu(Task<> loading);
}  // namespace GameExit
