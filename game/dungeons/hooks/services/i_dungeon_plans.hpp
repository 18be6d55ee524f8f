// What is planned for the dungeons in a cycle, and the stage that is played.
#pragma once
#include <memory>

#include "engine/core/core.hpp"
#include "game/dungeons/logic/plan/day_plan.hpp"

class DungeonBlock;
class DungeonLevelStageSettings;
class DungeonSettings;

class IDungeonPlans {
 public:
  virtual ~IDungeonPlans() = default;

  // The plan is built once, on a worker. The token cancels only this wait, not the building.
  virtual Task<std::shared_ptr<DayPlan>> GetDayPlanAsync(Ref<DungeonSettings> dungeon, DungeonDate date,
                                                         CancelToken token = {}) = 0;
  virtual std::shared_ptr<DayPlan> TryGetCached(Ref<DungeonSettings> dungeon, DungeonDate date) const = 0;

  // A new object each time that the hero enters a stage, so that the state of a run can be reset when this pointer
  // changes. Null before the first stage.
  virtual const std::shared_ptr<StagePlan>& CurrentStage() const = 0;
  virtual const PlacedBlock* TryGetPlaced(Ref<DungeonBlock> block) const = 0;  // in the current stage

  virtual StageKey KeyOf(Ref<DungeonLevelStageSettings> stage) const = 0;  // {0, 0} for null
  virtual Ref<DungeonLevelStageSettings> SettingsOf(Ref<DungeonSettings> dungeon, StageKey key) const = 0;
};
