#include "game/dungeons/spawns/block_spawn.hpp"

#include "engine/navigation/nav.hpp"
#include "engine/scene/scene.hpp"
#include "game/dungeons/hooks/dungeon_nav_areas.hpp"
#include "game/dungeons/logic/dungeon_rolls.hpp"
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

Ref<AsyncObjectSpawner> Ready(Transform& parent, const Ref<DungeonBlock>& block, const Comer& comer) {
  if (!block || !block->DungeonLevelStage || !comer.Point) return nullptr;
  if (!comer.Enemy || !comer.Enemy->Prefab.IsSet()) return nullptr;
  const Vec3 point = comer.Point->Position();
  auto& spawner = AddHolder(parent, comer.Name, block->Guid, comer.Key);
  spawner.Tf().SetPose(Nav::Nearest(point, comer.GroundReach, DungeonNavAreas::Ground()).value_or(point),
                       comer.Point->Rotation());
  Equip(spawner, *comer.Enemy, *block, DungeonRolls::EnemyLevelUnit(block->Guid, comer.Key));
  return &spawner;
}
}  // namespace BlockSpawn
