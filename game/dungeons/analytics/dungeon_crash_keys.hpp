// Tells the crash reporter which stage is being loaded or played, and which room the hero has discovered last. He may
// have gone back to another room since.
#pragma once
#include <string_view>

#include "game/dungeons/analytics/reported_stage.hpp"
#include "game/dungeons/logic/dungeon_date.hpp"

class Guid;
enum class RunEndReason;

namespace DungeonCrashKeys {
void Loading(const ReportedStage& stage, DungeonDate date);
void LoadingEndedWithoutRun();
void RunStarted(const ReportedStage& stage, DungeonDate date, std::string_view layout);
void BlockEntered(const Guid& block);
void RunEnded(const ReportedStage& stage, RunEndReason reason);
}  // namespace DungeonCrashKeys
