// Which objectives each stage of a dungeon has in this cycle, and how the hero stands with those of the stage that he
// plays.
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

  Event<const ObjectiveChange&> ProgressChanged;  // any change in the run; then StarWon or ObjectiveFailed
  Event<Ref<DungeonSettings>> FloorsInvalidated;  // what was told of its floors isn't true any more: ask again

  static DungeonDate Today();  // by which they are picked: the first day of the cycle
  Task<FloorObjectives> GetFloorAsync(Ref<DungeonSettings> dungeon, int floor, CancelToken token = {});
  bool HasCachedFloor(Ref<DungeonSettings> dungeon, int floor) const;  // whether it is known without a plan of the day
  Task<std::optional<StageObjectives>> GetObjectivesAsync(Ref<DungeonSettings> dungeon, StageKey stage,
                                                          CancelToken token = {}) override;
  std::optional<StageObjectives> TryGetCached(Ref<DungeonSettings> dungeon, StageKey stage) const override;

  // The run that is on
  DungeonRunEventBus& Events() override;
  std::shared_ptr<const ObjectiveRun> CurrentRun() const override { return _run; }
  Ref<DungeonSettings> CurrentDungeon() const { return _runDungeon; }
  Ref<const DungeonObjectivePool> RunPool() const;
  Ref<const DungeonObjectiveDefinition> Definition(std::string_view id) const;
  Ref<const DungeonObjectiveDefinition> Definition(const PickedObjective& pick) const { return Definition(pick.Id); }

  void BeginRun(Ref<DungeonLevelStageSettings> stage) override;
  void Drain() override;
  void EndRun() override;

  // For tools: another objective in that slot of the stage that is played, until it is taken back or the game ends.
  void Force(ObjectiveSlot slot, PickedObjective pick);
  void ClearForced() { _forced.clear(); }

 private:
  struct Known {
    std::string ContentHash;                                // of what they are picked by; empty until computed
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
  std::shared_ptr<ObjectiveRun> _run;  // stays readable when it is over
};
