// Shows the player the result of a run: when he has cleared a stage, and when he is back at the dungeon's door.
#pragma once
#include "engine/core/task.hpp"

enum class RunEndReason;  // game/dungeons/logic/run/run_events.hpp

namespace DungeonSummaryFlow {
inline constexpr double OtherWindowsTimeoutSeconds = 120;  // longest wait for other windows to close

Task<bool> ShowStageAsync(bool canContinue);  // returns whether he goes on; `canContinue` if nothing can be shown
Task<> ShowAfterReturnAsync(RunEndReason reason);
}  // namespace DungeonSummaryFlow
