#include "game/dungeons/hooks/dungeon_hooks.hpp"

#include "engine/core/start_up.hpp"
#include "game/services/facade.hpp"

START_UP(ResetStatics, &DungeonHooks::StaticInitialize);

void DungeonHooks::StaticInitialize() {
  CurrentStage = nullptr;
  EnemySpawned.Clear();
  EnemySpawnFailed.Clear();
  EnemyKilled.Clear();
}

bool DungeonHooks::IsDungeonMode() { return Facade::InDungeon(); }

void DungeonHooks::RaiseEnemySpawned(AsyncObjectSpawner& spawner, SceneObject& instance) {
  if (IsDungeonMode()) EnemySpawned.RaiseLogged(spawner, instance);
}

void DungeonHooks::RaiseEnemySpawnFailed(AsyncObjectSpawner& spawner) {
  if (IsDungeonMode()) EnemySpawnFailed.RaiseLogged(spawner);
}
