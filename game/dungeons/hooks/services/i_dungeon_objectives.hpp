// The objectives of the stages, and their progress in the current run.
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
  // Returns the current run or the last one. Null while a run is set up, and on the endless floor.
  virtual std::shared_ptr<const ObjectiveRun> CurrentRun() const = 0;

  // `BeginRun` and `EndRun` are called when a run begins and ends, `Drain` in each frame of a run.
  virtual void BeginRun(Ref<DungeonLevelStageSettings> stage) = 0;
  virtual void Drain() = 0;  // reports what has changed since the last call
  virtual void EndRun() = 0;

  virtual Task<std::optional<StageObjectives>> GetObjectivesAsync(Ref<DungeonSettings> dungeon, StageKey stage,
                                                                  CancelToken token = {}) = 0;
  virtual std::optional<StageObjectives> TryGetCached(Ref<DungeonSettings> dungeon, StageKey stage) const = 0;
};
