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
  std::optional<StageObjectives> Objectives;  // nullopt: the run only asks for the last door
  std::shared_ptr<const IDailyChestStore> DailyChests;
  double BlockKillWindowSeconds = 4, MultikillWindowSeconds = 6;  // unless the objective has a window of its own

  Guid ExitBlockGuid;                      // entering this block clears the stage
  std::optional<Guids> CountedBlockGuids;  // rooms to visit; not set: all but the exit and the secret ones
  std::optional<Guids> SideChamberGuids, SecretBlockGuids;
  std::optional<Guids> SlotGuids;              // the planned enemies; not set: all except chest guards and ambushes
  std::shared_ptr<const Guids> HeldSlotGuids;  // their enemies don't count as slain when killed: they may rise again
  std::optional<Guids> ChestGuids;             // not set: all chests
  Guids VaultChestGuids;                       // the guarded ones in vaults
  bool EndTrialDone = false;                   // in an earlier run

  // Fills in the vault chests, and other fields that the caller hasn't set. Removes the enemies of an end trial that is
  // done.
  void Fill(const PredictedStage& prediction);
};
