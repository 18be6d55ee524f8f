// The result of the last run of a stage, as windows show it to the player.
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

  // Indexed by ObjectiveSlot. If there was no objective, its pick has no id.
  std::array<PickedObjective, 3> Picks;
  std::array<ObjectiveState, 3> States{};
  StarMask CycleStars = StarMask::None;  // of the stage, with those of this run

  bool IsEndless = false;
  int EndlessDeepest = 0;  // stage that the hero ever reached

  Ref<DungeonSettings> Dungeon() const;
  bool HasObjectives() const;

  // Null until the first run has ended. An abandoned run doesn't change it.
  static inline Ptr<const DungeonRunSummary> Last;
};
