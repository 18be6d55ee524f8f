// Knows which objectives each stage of a dungeon has in this cycle, and tracks how far the hero is with those of the
// current stage.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/table.hpp"
#include "game/dungeons/hooks/services/i_dungeon_objectives.hpp"
#include "game/dungeons/logic/dungeon_date.hpp"
#include "game/dungeons/logic/run/objective_run.hpp"
#include "game/dungeons/objectives/dungeon_objective_pool.hpp"

struct StagePlan;

class DungeonObjectivesService : public Entity, public IDungeonObjectives {
 public:
  using FloorObjectives = std::vector<StageObjectives>;  // by stage; empty if there are none
  static inline Ref<DungeonObjectivesService> Instance;
  static void StaticInitialize();  // makes the service, when the game starts

  Event<const ObjectiveChange&> ProgressChanged;  // raised for every change, before StarWon or ObjectiveFailed
  Event<Ref<DungeonSettings>> FloorsInvalidated;  // the objectives of the dungeon's floors are outdated: get them again

  static DungeonDate Today();  // the date that objectives are picked for: the first day of the cycle
  Task<FloorObjectives> GetFloorAsync(Ref<DungeonSettings> dungeon, int floor, CancelToken token = {});
  bool HasCachedFloor(Ref<DungeonSettings> dungeon, int floor) const;  // whether GetFloorAsync needs no day plan
  Task<std::optional<StageObjectives>> GetObjectivesAsync(Ref<DungeonSettings> dungeon, StageKey stage,
                                                          CancelToken token = {}) override;
  std::optional<StageObjectives> TryGetCached(Ref<DungeonSettings> dungeon, StageKey stage) const override;

  // The current run
  DungeonRunEventBus& Events() override;
  std::shared_ptr<const ObjectiveRun> CurrentRun() const override { return _run; }
  Ref<DungeonSettings> CurrentDungeon() const { return _runDungeon; }
  Ref<const DungeonObjectivePool> RunPool() const;
  Ref<const DungeonObjectiveDefinition> Definition(std::string_view id) const;
  Ref<const DungeonObjectiveDefinition> Definition(const PickedObjective& pick) const { return Definition(pick.Id); }

  void BeginRun(Ref<DungeonLevelStageSettings> stage) override;
  void Drain() override;
  void EndRun() override;

  // For tools: replaces the objective in a slot of the current stage, in this run and in all later ones that begin
  // before ClearForced is called.
  void Force(ObjectiveSlot slot, PickedObjective pick);
  void ClearForced() { _forced.clear(); }

 private:
  struct Known {
    std::string ContentHash;                                // of the rooms, rules and pool; empty until computed
    std::map<std::pair<int, int>, FloorObjectives> Floors;  // by plan date and floor
  };
  const FloorObjectives* FindFloor(Ref<DungeonSettings> dungeon, DungeonDate date, int floor) const;
  const FloorObjectives& Keep(Ref<DungeonSettings> dungeon, DungeonDate date, int floor, FloorObjectives objectives);
  std::string KnownHash(Ref<DungeonSettings> dungeon) const;
  Task<std::string> ContentHashAsync(Ref<DungeonSettings> dungeon, Ptr<DungeonObjectivePool> pool);
  Task<> VerifyAsync(Ref<DungeonSettings> dungeon, Ptr<DungeonObjectivePool> pool, DungeonDate date,
                     std::string storedHash);

  Task<> SetUpRun(Ref<DungeonLevelStageSettings> stage, CancelToken token);
  void StartRun(StageKey key);
  void RestartRun();
  ObjectiveRunContext ContextOf(StageKey key, const StagePlan* plan) const;
  StageObjectives ApplyForced(StageObjectives source) const;
  void Report(const ObjectiveRun& run, const ObjectiveChange& change);

  Table<Ref<DungeonSettings>, Known> _known;
  std::map<std::pair<StageKey, ObjectiveSlot>, PickedObjective> _forced;

  CancelSource _runSetUp;
  Ref<DungeonSettings> _runDungeon;
  StageObjectives _runObjectives;
  std::shared_ptr<ObjectiveRun> _run;  // kept when the run has ended
};
