/*
 * Raises the events of a run in pairs, the preparing one first, and keeps the stage whose presence
 * marks a run as active. RaiseRunStarted sets that stage, and clearing or ending a run does
 * nothing without it. Events of spawners and chests need only dungeon mode, not an active run.
 */
#include "game/dungeons/hooks/dungeon_hooks.hpp"

#include "engine/core/start_up.hpp"
#include "game/services/facade.hpp"

START_UP(ResetStatics, &DungeonHooks::StaticInitialize);

// Also drops all handlers of these events, so code must subscribe after this has run.
void DungeonHooks::StaticInitialize() {
  CurrentStage = nullptr;
  RunStartTime = 0;
  RunBegins.Clear();
  RunStarted.Clear();
  ClearReached.Clear();
  StageCleared.Clear();
  RunEnds.Clear();
  RunEnded.Clear();
  ChestOpened.Clear();
  EnemySpawned.Clear();
  EnemySpawnFailed.Clear();
  EnemyKilled.Clear();
}

bool DungeonHooks::IsDungeonMode() { return Facade::InDungeon(); }

void DungeonHooks::RaiseRunStarted(Ref<DungeonLevelStageSettings> stage) {
  if (!IsDungeonMode() || !stage) return;
  // Stage and time are set before the events, so that handlers already see an active run.
  CurrentStage = stage;
  RunStartTime = Time::Now();
  RunBegins.RaiseLogged(*stage);
  RunStarted.RaiseLogged(*stage);
}

void DungeonHooks::RaiseStageCleared(Ref<DungeonLevelStageSettings> stage) {
  // A cleared stage stays current: only RaiseRunEnded ends the run.
  if (!IsRunActive()) return;
  ClearReached.RaiseLogged(stage);
  StageCleared.RaiseLogged(stage);
}

void DungeonHooks::RaiseRunEnded(Ref<DungeonLevelStageSettings> stage, RunEndReason reason) {
  if (!IsRunActive()) return;
  RunEnds.RaiseLogged(stage, reason);
  RunEnded.RaiseLogged(stage, reason);
  CurrentStage = nullptr;
}

void DungeonHooks::RaiseEnemySpawned(AsyncObjectSpawner& spawner, SceneObject& instance) {
  if (IsDungeonMode()) EnemySpawned.RaiseLogged(spawner, instance);
}

void DungeonHooks::RaiseEnemySpawnFailed(AsyncObjectSpawner& spawner) {
  if (IsDungeonMode()) EnemySpawnFailed.RaiseLogged(spawner);
}

void DungeonHooks::RaiseChestOpened(DungeonLootChest& chest, Guid chestGuid) {
  if (IsDungeonMode()) ChestOpened.RaiseLogged(chest, chestGuid);
}
