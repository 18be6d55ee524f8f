// The ways out of play. Those that he chooses ask the player first.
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

// `closeFirst` is closed before a dungeon is left; on the way to the menu it goes with the scene.
Task<> ExitToMenuOrLeaveDungeonAsync(DungeonLeaveWay way, Ref<WindowBase> closeFirst = nullptr);
Task<> QuitAsync();
void ExitToMenuAtOnce();          // the one that asks nobody: the hero stands where nothing can be loaded
Task<> OrToMenu(Task<> loading);  // for what play can't begin without: if it fails, the player is told in the menu
}  // namespace GameExit
