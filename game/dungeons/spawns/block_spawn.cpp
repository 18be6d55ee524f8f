/*
 * Builds a spawner for one enemy on an object of its own in the room. Ready checks the request,
 * places the object and then fills the spawner, either from an enemy setting or from the spawner
 * of a fallen enemy. It does so without waiting, so the spawner is complete before the next frame,
 * when it would start by itself.
 */
#include "game/dungeons/spawns/block_spawn.hpp"

#include "engine/navigation/nav.hpp"
#include "engine/scene/scene.hpp"
#include "game/dungeons/hooks/dungeon_nav_areas.hpp"
#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/logic/layout/block_guids.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"

namespace BlockSpawn {
// Takes over scale, template and overrides from the old spawner, so neither level nor equipment is
// worked out again. The two marks are added after the copied overrides.
static void SendAgain(AsyncObjectSpawner& spawner, const AsyncObjectSpawner& fallen) {
  DungeonEnemySetting::SetWorldScale(spawner.Tf(), fallen.Tf().Scale());
  spawner.Template = fallen.Template;
  for (const auto& [name, value] : fallen.Overrides) spawner.Overrides.Set(value);
  spawner.Overrides.Set({.Name = "summoned"});
  spawner.Overrides.Set({.Name = "no-drop"});  // it dropped its loot at its first death
}

Ref<AsyncObjectSpawner> Ready(Transform& room, const Ref<DungeonBlock>& block, const Comer& comer, Death death) {
  // Fallen wins if both it and Enemy are set. All checks come before the object is created, so a
  // refused request leaves nothing behind in the scene.
  const bool isThere = comer.Fallen ? comer.Fallen->Template.IsSet() : comer.Enemy && comer.Enemy->Prefab.IsSet();
  if (!block || !block->DungeonLevelStage || !comer.Place || !isThere) return nullptr;

  SceneObject& holder = room.Object().InScene()->Create(comer.Name, &room);
  const auto [place, rotation] = *comer.Place;
  // Where no ground lies within reach, the place is kept as it was given.
  const auto ground =
      comer.GroundReach > 0 ? Nav::Nearest(place, comer.GroundReach, DungeonNavAreas::Ground()) : std::nullopt;
  holder.Tf().SetPose(ground.value_or(place), rotation);

  auto& spawner = holder.Add<AsyncObjectSpawner>();
  // The block's guid keeps equal keys of two blocks apart, and the same key gives the same guid
  // when the room is loaded again, which remembering a death relies on.
  spawner.Guid = BlockGuids::Scoped(block->Guid, comer.Key);
  spawner.UseCache = death == Death::Remembered;
  if (comer.Fallen) {
    SendAgain(spawner, *comer.Fallen);
    return &spawner;
  }
  // The roll depends on block and key alone, so a reloaded room repeats it; the level can still
  // differ if the hero's has changed.
  const int level = comer.Level ? *comer.Level : LevelFor(*block, DungeonRolls::EnemyLevelUnit(block->Guid, comer.Key));
  Equip(spawner, *comer.Enemy, *block, level);
  return &spawner;
}

std::optional<Pose> At(const Ref<Transform>& point) {
  if (!point) return std::nullopt;
  return Pose{point->Position(), point->Rotation()};
}

void Equip(AsyncObjectSpawner& spawner, const DungeonEnemySetting& enemy, const DungeonBlock& block, int level) {
  const auto stage = block.DungeonLevelStage;
  enemy.ApplyTo(spawner, level, stage ? stage->EquipmentPresetIndex() : 0);
}

// Level 1 without a stage serves direct callers, as Ready has refused such blocks by then.
int LevelFor(const DungeonBlock& block, double levelUnit) {
  return block.DungeonLevelStage ? block.DungeonLevelStage->EnemyLevelFor(levelUnit) : 1;
}
}  // namespace BlockSpawn
