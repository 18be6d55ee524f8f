// Tells the analytics service what the hero reaches in the dungeons. How his runs go is told by run_reporter.cpp.
#pragma once
#include <optional>

#include "game/dungeons/logic/week/dungeon_progress.hpp"

class DungeonSettings;

namespace DungeonRunAnalytics {
void WindowOpened(Ref<DungeonSettings> dungeon);  // by the window at the dungeon's door
void ListenToWeek();  // to what the week's progress tells of stars and rewards; once is enough

int CycleOf(DungeonDate date);
std::optional<DungeonProgress> ProgressOf(Ref<DungeonSettings> dungeon);
}  // namespace DungeonRunAnalytics
