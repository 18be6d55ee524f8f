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

  // Built once on a worker. The token only ends this wait for it.
  virtual Task<std::shared_ptr<DayPlan>> GetDayPlanAsync(Ref<DungeonSettings> dungeon, DungeonDate date,
                                                         CancelToken token = {}) = 0;
  virtual std::shared_ptr<DayPlan> TryGetCached(Ref<DungeonSettings> dungeon, DungeonDate date) const = 0;

  // Another object for each entry: what belongs to one stage alone can tell by it. None before the first.
  virtual const std::shared_ptr<StagePlan>& CurrentStage() const = 0;
  virtual const PlacedBlock* TryGetPlaced(Ref<DungeonBlock> block) const = 0;  // of that stage

  virtual StageKey KeyOf(Ref<DungeonLevelStageSettings> stage) const = 0;  // {0, 0} for none
  virtual Ref<DungeonLevelStageSettings> SettingsOf(Ref<DungeonSettings> dungeon, StageKey key) const = 0;
};
