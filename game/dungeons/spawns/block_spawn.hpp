// How code spawns an enemy in a dungeon block: by a spawner on an object of its own. The enemy has a key within the
// block, by which its death is remembered and its level rolled.
//
//   const BlockSpawn::Comer guard{.Name = "[guard]", .Key = key, .Enemy = _guard, .Place = BlockSpawn::At(_point)};
//   const auto spawner = BlockSpawn::Ready(Tf(), _block, guard, BlockSpawn::Death::Remembered);
//   if (!spawner) …                                                 // there is no such enemy, or no place for him
//   spawner->SpawnAsync();                                          // set overrides before this
//   if (Ref<SceneObject> guard = co_await spawner->WhenCompleted()) …   // null: killed before, or he can't be made
#pragma once
#include <optional>
#include <string>

#include "engine/math/pose.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/spawns/dungeon_enemy_setting.hpp"

namespace BlockSpawn {
// Whether an enemy that was killed stays dead when its room is loaded again and readies it under the same key. Remember
// the deaths of enemies that live there, or come in a fixed number of waves. Forget those of enemies that must come
// again, for example in waves without end.
enum class Death : uint8_t { Remembered, Forgotten };

struct Comer {
  std::string Name;  // of the spawner's object
  std::string Key;   // within the block
  Ptr<DungeonEnemySetting> Enemy;
  Ref<AsyncObjectSpawner> Fallen;  // instead of Enemy: the enemy of this spawner comes again, as a summoned one
  std::optional<Pose> Place;
  float GroundReach = 0;     // metres within which Place is moved to the nearest ground; 0: it isn't moved
  std::optional<int> Level;  // nullopt: rolled by the key
};

// Returns a spawner for the enemy. Set overrides at once: it spawns when SpawnAsync is called, or by itself in the next
// frame. Null if the block has no stage, or `comer` has no enemy or place.
Ref<AsyncObjectSpawner> Ready(Transform& room, const Ref<DungeonBlock>& block, const Comer& comer, Death death);

inline constexpr float BesidePoint = 2;  // usual GroundReach of enemies that appear at a point of the room
std::optional<Pose> At(const Ref<Transform>& point);

// Sets up a spawner for an enemy, which is armed as the block's stage demands.
void Equip(AsyncObjectSpawner& spawner, const DungeonEnemySetting& enemy, const DungeonBlock& block, int level);
int LevelFor(const DungeonBlock& block, double levelUnit);
}  // namespace BlockSpawn
