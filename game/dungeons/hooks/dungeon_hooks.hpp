// The meeting point of a dungeon run. A run is one stage: it begins when the hero has been placed in it, and ends when
// the stage is cleared, failed, left or abandoned. Whatever lives only that long listens here, and needs no launcher.
#pragma once
#include "game/combat/health/health_base.hpp"

class AI;
class AsyncObjectSpawner;
class DungeonLevelStageSettings;
class DungeonLootChest;
enum class RunEndReason;  // game/dungeons/logic/run/run_events.hpp

struct DungeonHooks {
  DungeonHooks() = delete;

  static inline Ref<DungeonLevelStageSettings> CurrentStage;  // none between runs
  static inline double RunStartTime = 0;                      // of the run that is on or was the last, in game time

  static bool IsDungeonMode();
  static bool IsRunActive() { return bool(CurrentStage); }
  static double RunElapsedSeconds() { return IsRunActive() ? Time::Now() - RunStartTime : 0; }

  // The first handler that throws ends a raise. At `RunEnded` the run still counts as on, so its length can be asked.
  static inline Event<DungeonLevelStageSettings&> RunStarted;
  static inline Event<Ref<DungeonLevelStageSettings>> StageCleared;
  static inline Event<Ref<DungeonLevelStageSettings>, RunEndReason> RunEnded;

  // Each comes just before the one above, for those whose results its handlers ask for.
  static inline Event<DungeonLevelStageSettings&> RunBegins;                  // the floor's modifiers change the hero
  static inline Event<Ref<DungeonLevelStageSettings>> ClearReached;           // the objectives settle
  static inline Event<Ref<DungeonLevelStageSettings>, RunEndReason> RunEnds;  // those that waited for the end, too
  static inline Event<DungeonLootChest&, Guid> ChestOpened;

  // Of every spawner, and only in a dungeon.
  static inline Event<AsyncObjectSpawner&, SceneObject&> EnemySpawned;
  static inline Event<AsyncObjectSpawner&> EnemySpawnFailed;

  // During a run, of monsters that weren't summoned. The mask has 1 << DungeonElement for each status that it died in.
  static inline Event<AI&, const DamageTakenEventArgs&, int> EnemyKilled;

  // By the launcher. What doesn't fit the moment does nothing: a run can't end twice.
  static void RaiseRunStarted(Ref<DungeonLevelStageSettings> stage);
  static void RaiseStageCleared(Ref<DungeonLevelStageSettings> stage);
  static void RaiseRunEnded(Ref<DungeonLevelStageSettings> stage, RunEndReason reason);

  static void RaiseEnemySpawned(AsyncObjectSpawner& spawner, SceneObject& instance);
  static void RaiseEnemySpawnFailed(AsyncObjectSpawner& spawner);
  static void RaiseChestOpened(DungeonLootChest& chest, Guid chestGuid);

  static void StaticInitialize();
};
