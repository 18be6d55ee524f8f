// How every enemy of a dungeon block comes: a holder with a spawner, which what is rolled in the block names and
// levels.
//
//   AsyncObjectSpawner& spawner = BlockSpawn::AddHolder(Tf(), "[guard]", block.Guid, key);
//   BlockSpawn::Equip(spawner, *enemy, block, levelUnit);
//   spawner.SpawnAsync();
//   if (Ref<SceneObject> guard = co_await spawner.WhenCompleted()) …   // none: killed before, or it can't be made
#pragma once
#include <string>

#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/spawns/dungeon_enemy_setting.hpp"

namespace BlockSpawn {
// Below the parent, at its place. That its enemy was killed is remembered under the key within the block.
AsyncObjectSpawner& AddHolder(Transform& parent, std::string name, const Guid& blockGuid, std::string_view key);

// Gives the spawner an enemy of the level and with the arms that the block's stage wants.
void Equip(AsyncObjectSpawner& spawner, const DungeonEnemySetting& enemy, const DungeonBlock& block, double levelUnit);

// Gives the spawner the enemy of another one, who comes back as a summoned one. Nobody remembers his death.
void EquipAgain(AsyncObjectSpawner& spawner, const AsyncObjectSpawner& fallen);

// Both, on the ground beside a point. The caller starts the spawn, and may change it before. None without a stage, a
// point or an enemy.
struct Comer {
  std::string Name;  // of the holder
  std::string_view Key;
  Ptr<DungeonEnemySetting> Enemy;
  Ref<Transform> Point;
  float GroundReach = 2;  // metres, within which he is moved to it
};
Ref<AsyncObjectSpawner> Ready(Transform& parent, const Ref<DungeonBlock>& block, const Comer& comer);
}  // namespace BlockSpawn
