// Shows the player what a run came to: between two stages, where he may choose to leave, and when he is back at the
// dungeon's door.
#pragma once
#include "engine/core/task.hpp"

enum class RunEndReason;  // game/dungeons/logic/run/run_events.hpp

namespace DungeonSummaryFlow {
inline constexpr double OtherWindowsTimeoutSeconds = 120;  // that it waits for them to close

Task<bool> ShowStageAsync(bool canContinue);  // whether he goes on. What can't be shown keeps nobody in the dungeon
Task<> ShowAfterReturnAsync(RunEndReason reason);
}  // namespace DungeonSummaryFlow
