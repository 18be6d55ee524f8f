// How every enemy of a dungeon block comes: a holder with a spawner, which what is rolled in the block names and
// levels.
//
//   const BlockSpawn::Comer guard{.Name = "[guard]", .Key = key, .Enemy = _guard, .Place = BlockSpawn::At(_point)};
//   const auto spawner = BlockSpawn::Ready(Tf(), _block, guard, BlockSpawn::Death::Remembered);
//   if (!spawner) …                                                 // there is no such enemy, or no place for him
//   spawner->SpawnAsync();                                          // and before it, whatever he is to be told
//   if (Ref<SceneObject> guard = co_await spawner->WhenCompleted()) …   // none: killed before, or he can't be made
#pragma once
#include <optional>
#include <string>

#include "engine/math/pose.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/spawns/dungeon_enemy_setting.hpp"

namespace BlockSpawn {
// A room that is loaded anew readies everybody again under the same keys. Whoever lives there was killed once and for
// all; whoever answers a call or comes in a wave that is counted anew must come whoever fell before.
enum class Death : uint8_t { Remembered, Forgotten };

struct Comer {
  std::string Name;  // of the holder
  std::string Key;   // within the block
  Ptr<DungeonEnemySetting> Enemy;
  Ref<AsyncObjectSpawner> Fallen;  // in place of an enemy: whoever came by this spawner returns, as a summoned one
  std::optional<Pose> Place;
  float GroundReach = 0;     // metres, within which he is moved to the ground; 0: he comes just there
  std::optional<int> Level;  // else it is rolled by his key
};

// The caller starts the spawn, and may change it before. None in a block without a stage, or without enemy or place.
Ref<AsyncObjectSpawner> Ready(Transform& room, const Ref<DungeonBlock>& block, const Comer& comer, Death death);

inline constexpr float BesidePoint = 2;  // the GroundReach of most who come at a point of the room
std::optional<Pose> At(const Ref<Transform>& point);

// Gives a spawner that stands in the room an enemy with the arms that the block's stage wants.
void Equip(AsyncObjectSpawner& spawner, const DungeonEnemySetting& enemy, const DungeonBlock& block, int level);
int LevelFor(const DungeonBlock& block, double levelUnit);
}  // namespace BlockSpawn
