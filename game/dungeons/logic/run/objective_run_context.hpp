// What counts for the objectives of a run.
#pragma once
#include <memory>
#include <optional>
#include <set>

#include "game/dungeons/logic/plan/picked_objective.hpp"
#include "game/dungeons/logic/plan/predicted_stage.hpp"
#include "game/dungeons/logic/week/daily_chests.hpp"

struct ObjectiveRunContext {
  using Guids = std::set<Guid>;

  StageKey Stage;
  std::optional<StageObjectives> Objectives;  // without any, the run only asks for the last door
  std::shared_ptr<const IDailyChestStore> DailyChests;
  double BlockKillWindowSeconds = 4, MultikillWindowSeconds = 6;  // unless the objective has a window of its own

  Guid ExitBlockGuid;                      // entering this block clears the stage
  std::optional<Guids> CountedBlockGuids;  // rooms to visit; not set: all but the secret ones
  std::optional<Guids> SideChamberGuids, SecretBlockGuids;
  std::optional<Guids> SlotGuids;  // the planned enemies; not set: all that came neither as guard nor ambush
  std::shared_ptr<const Guids> HeldSlotGuids;  // those that the game holds back, which changes during the run
  std::optional<Guids> ChestGuids;             // not set: all chests
  Guids VaultChestGuids;                       // the best of their rooms
  bool EndTrialDone = false;                   // in an earlier run

  // Sets what the caller has left open, and leaves out the enemies of an end trial that is done.
  void Fill(const PredictedStage& prediction);
};
