// Tells the analytics service what the hero achieves in the dungeons. How his runs go is reported by run_reporter.cpp.
#pragma once
#include <optional>

#include "game/dungeons/logic/week/dungeon_progress.hpp"

class DungeonSettings;

namespace DungeonRunAnalytics {
void WindowOpened(Ref<DungeonSettings> dungeon);  // called by the window at the dungeon's door
void ListenToWeek();  // from now on reports earned stars and claimed rewards; further calls do nothing

int CycleOf(DungeonDate date);
std::optional<DungeonProgress> ProgressOf(Ref<DungeonSettings> dungeon);
}  // namespace DungeonRunAnalytics
