// Where a dungeon run hears of what happens in the rest of the game.
#pragma once
#include "game/combat/health/health_base.hpp"

class AI;
class AsyncObjectSpawner;
class DungeonLevelStageSettings;

struct DungeonHooks {
  DungeonHooks() = delete;

  static inline Ref<DungeonLevelStageSettings> CurrentStage;  // none between runs
  static bool IsRunActive() { return bool(CurrentStage); }
  static bool IsDungeonMode();

  // Of every spawner, and only in a dungeon.
  static inline Event<AsyncObjectSpawner&, SceneObject&> EnemySpawned;
  static inline Event<AsyncObjectSpawner&> EnemySpawnFailed;
  static void RaiseEnemySpawned(AsyncObjectSpawner& spawner, SceneObject& instance);
  static void RaiseEnemySpawnFailed(AsyncObjectSpawner& spawner);

  // During a run, of monsters that weren't summoned. The mask has 1 << DungeonElement for each status that it died in.
  static inline Event<AI&, const DamageTakenEventArgs&, int> EnemyKilled;

  static void StaticInitialize();
};
