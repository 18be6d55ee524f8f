// Reports the hero's progress in the dungeons, and how often he died in a run.
#pragma once
#include <string>

#include "game/combat/health/health_base.hpp"
#include "game/dungeons/logic/plan/picked_objective.hpp"

class DungeonLevelStageSettings;
class DungeonSettings;
class EndlessRun;
class GameStatsReporter;
class IDungeonMeta;

class DungeonStatistics : public Entity {
 public:
  explicit DungeonStatistics(GameStatsReporter& reporter);

  static std::string DungeonId(Ref<DungeonSettings> dungeon);  // "hewn_cave" for "Dungeon-HewnCave"

 private:
  void OnAnyDeath(const DamageTakenEventArgs& args);
  void OnDungeonRunStarted(DungeonLevelStageSettings& stage);
  void OnDungeonStageCleared(Ref<DungeonLevelStageSettings> stage);
  void OnStarCommitted(Ref<DungeonSettings> dungeon, StageKey stage, const PickedObjective& objective);
  void OnEndlessStageEntered(EndlessRun& run);
  void BindDungeonMeta();

  GameStatsReporter& _reporter;
  Ref<IDungeonMeta> _dungeonMeta;
  Subscription _starCommitted;
  int _stageDeaths = 0, _endlessDeaths = 0;  // the hero's, in this stage and in this endless run
};
