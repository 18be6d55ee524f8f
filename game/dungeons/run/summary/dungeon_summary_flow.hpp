// Shows the player what a run came to: between two stages, where he may choose to leave, and when he is back at the
// dungeon's door.
#pragma once
#include "game/dungeons/run/summary/dungeon_run_summary.hpp"

class IDungeonSummaryWindow {  // on the window "Window-DungeonSummary"
 public:
  enum class Mode { Stage, Floor, Failed, EndlessStage, EndlessEnded };

  virtual ~IDungeonSummaryWindow() = default;
  virtual Task<> InitializeAsync(Ptr<const DungeonRunSummary> summary, Mode mode, bool canContinue) = 0;
  virtual Task<bool> WaitForResult() const = 0;  // whether he goes on
};

namespace DungeonSummaryFlow {
inline constexpr double OtherWindowsTimeoutSeconds = 120;  // that it waits for them to close

Task<bool> ShowStageAsync(bool canContinue);  // whether he goes on. What can't be shown keeps nobody in the dungeon
Task<> ShowAfterReturnAsync(RunEndReason reason);
}  // namespace DungeonSummaryFlow
