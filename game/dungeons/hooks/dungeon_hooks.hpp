// The events of a dungeon run. A run is one stage: it begins when the hero has been placed in it, and ends when the
// stage is cleared, failed, left or abandoned. Code that works only during a run subscribes here, and needn't know the
// launcher.
#pragma once
#include "game/combat/health/health_base.hpp"

class AI;
class AsyncObjectSpawner;
class DungeonLevelStageSettings;
class DungeonLootChest;
enum class RunEndReason;  // game/dungeons/logic/run/run_events.hpp

struct DungeonHooks {
  DungeonHooks() = delete;

  static inline Ref<DungeonLevelStageSettings> CurrentStage;  // null between runs
  static inline double RunStartTime = 0;                      // of the current or the last run, in game time

  static bool IsDungeonMode();
  static bool IsRunActive() { return bool(CurrentStage); }
  static double RunElapsedSeconds() { return IsRunActive() ? Time::Now() - RunStartTime : 0; }

  // If a handler throws, the handlers after it aren't called. During `RunEnded` the run is still active, so that
  // handlers can read its length.
  static inline Event<DungeonLevelStageSettings&> RunStarted;
  static inline Event<Ref<DungeonLevelStageSettings>> StageCleared;
  static inline Event<Ref<DungeonLevelStageSettings>, RunEndReason> RunEnded;

  // `RunBegins`, `ClearReached` and `RunEnds` are raised just before `RunStarted`, `StageCleared` and `RunEnded`, whose
  // handlers rely on what happens here.
  static inline Event<DungeonLevelStageSettings&> RunBegins;                  // the hero gets the floor's modifiers
  static inline Event<Ref<DungeonLevelStageSettings>> ClearReached;           // the objectives are notified
  static inline Event<Ref<DungeonLevelStageSettings>, RunEndReason> RunEnds;  // the run's events and objectives end
  static inline Event<DungeonLootChest&, Guid> ChestOpened;

  // Raised for every spawner, but only in dungeons.
  static inline Event<AsyncObjectSpawner&, SceneObject&> EnemySpawned;
  static inline Event<AsyncObjectSpawner&> EnemySpawnFailed;

  // Raised during a run, for monsters that weren't summoned. The int has the bit 1 << DungeonElement for each elemental
  // status that the monster had when it died.
  static inline Event<AI&, const DamageTakenEventArgs&, int> EnemyKilled;

  // Called by the launcher, the spawners and the chests. Outside a dungeon these calls do nothing, and a run
  // can't end twice.
  static void RaiseRunStarted(Ref<DungeonLevelStageSettings> stage);
  static void RaiseStageCleared(Ref<DungeonLevelStageSettings> stage);
  static void RaiseRunEnded(Ref<DungeonLevelStageSettings> stage, RunEndReason reason);

  static void RaiseEnemySpawned(AsyncObjectSpawner& spawner, SceneObject& instance);
  static void RaiseEnemySpawnFailed(AsyncObjectSpawner& spawner);
  static void RaiseChestOpened(DungeonLootChest& chest, Guid chestGuid);

  static void StaticInitialize();
};
