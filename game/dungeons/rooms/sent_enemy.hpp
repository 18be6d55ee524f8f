// An enemy whom a room sends against the hero, as its plan has rolled him: through a portal, or out of the ground.
#pragma once
#include <string>

#include "game/dungeons/logic/rooms/ambush_plan.hpp"
#include "game/dungeons/spawns/dungeon_enemy_group_settings.hpp"

class DungeonBlock;

struct SentEnemy {
  std::string Name;  // of his holder
  std::string Key;   // within the block
  Ptr<DungeonEnemySetting> Enemy;
  double LevelUnit = 0;
  Vec3 Place, Facing;
};

// Whoever asks starts the spawner, and may change it before. None without a stage or an enemy.
Ref<AsyncObjectSpawner> ReadySentEnemy(Transform& room, const Ref<DungeonBlock>& block, const SentEnemy& sent);
