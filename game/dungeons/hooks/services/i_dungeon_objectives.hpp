// The objectives of the stages, and how those of the present run stand.
#pragma once
#include <memory>
#include <optional>

#include "engine/core/event.hpp"
#include "game/dungeons/logic/plan/picked_objective.hpp"

class DungeonLevelStageSettings;
class DungeonRunEventBus;
class DungeonSettings;
class ObjectiveRun;

class IDungeonObjectives {
 public:
  virtual ~IDungeonObjectives() = default;

  Event<StageKey, PickedObjective> StarWon, ObjectiveFailed;
  virtual DungeonRunEventBus& Events() = 0;
  virtual std::shared_ptr<const ObjectiveRun> CurrentRun() const = 0;  // or the last one; none while a run is set up

  // By the events of the run.
  virtual void BeginRun(Ref<DungeonLevelStageSettings> stage) = 0;
  virtual void Drain() = 0;  // reports what has changed since
  virtual void EndRun() = 0;

  virtual Task<std::optional<StageObjectives>> GetObjectivesAsync(Ref<DungeonSettings> dungeon, StageKey stage,
                                                                  CancelToken token = {}) = 0;
  virtual std::optional<StageObjectives> TryGetCached(Ref<DungeonSettings> dungeon, StageKey stage) const = 0;
};
