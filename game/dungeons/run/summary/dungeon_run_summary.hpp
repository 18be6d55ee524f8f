// What the last run of a stage came to, for those who tell the player.
#pragma once
#include <array>

#include "engine/core/core.hpp"
#include "game/dungeons/logic/run/objective_run.hpp"

class DungeonLevelStageSettings;
class DungeonSettings;

struct DungeonRunSummary : Shared {
  Ref<DungeonLevelStageSettings> Stage;
  StageKey Key;
  RunEndReason Reason = RunEndReason::Completed;
  double Seconds = 0;
  bool NewRecord = false;     // faster than ever in this cycle
  bool WeekHasEnded = false;  // during the run, so that it doesn't count

  // By ObjectiveSlot; a pick without an id if there was none.
  std::array<PickedObjective, 3> Picks;
  std::array<ObjectiveState, 3> States{};
  StarMask CycleStars = StarMask::None;  // of the stage, with those of this run

  bool IsEndless = false;
  int EndlessDeepest = 0;  // stage that the hero ever reached

  Ref<DungeonSettings> Dungeon() const;
  bool HasObjectives() const;

  // None before the first run. One that was abandoned leaves it as it was.
  static inline Ptr<const DungeonRunSummary> Last;
};
