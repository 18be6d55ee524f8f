#include "game/dungeons/spawns/block_spawn.hpp"

#include "engine/scene/scene.hpp"
#include "game/dungeons/logic/layout/block_guids.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"

namespace BlockSpawn {
AsyncObjectSpawner& AddHolder(Transform& parent, std::string name, const Guid& blockGuid, std::string_view key) {
  SceneObject& holder = parent.Object().InScene()->Create(std::move(name), &parent);
  auto& spawner = holder.Add<AsyncObjectSpawner>();
  spawner.Guid = BlockGuids::Scoped(blockGuid, key);
  return spawner;
}

void Equip(AsyncObjectSpawner& spawner, const DungeonEnemySetting& enemy, const DungeonBlock& block, double levelUnit) {
  const auto stage = block.DungeonLevelStage;
  enemy.ApplyTo(spawner, stage ? stage->EnemyLevelFor(levelUnit) : 1, stage ? stage->EquipmentPresetIndex() : 0);
}

void EquipAgain(AsyncObjectSpawner& spawner, const AsyncObjectSpawner& fallen) {
  DungeonEnemySetting::SetWorldScale(spawner.Tf(), fallen.Tf().Scale());
  spawner.UseCache = false;
  spawner.Template = fallen.Template;
  for (const auto& [name, value] : fallen.Overrides) spawner.Overrides.Set(value);
  spawner.Overrides.Set({.Name = "summoned"});
}
}  // namespace BlockSpawn
