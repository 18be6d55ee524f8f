/*
 * Turns a rolled enemy into a spawner below the room, placed, turned and equipped, but leaves
 * starting it to the caller.
 */
#include "game/dungeons/rooms/sent_enemy.hpp"

#include "engine/navigation/nav.hpp"
#include "game/dungeons/hooks/dungeon_nav_areas.hpp"
#include "game/dungeons/spawns/block_spawn.hpp"

Ref<AsyncObjectSpawner> ReadySentEnemy(Transform& room, const Ref<DungeonBlock>& block, const SentEnemy& sent) {
  constexpr float GroundReach = 2.5f, LeastDistance = 0.1f;
  if (!block || !block->DungeonLevelStage || !sent.Enemy || !sent.Enemy->Prefab.IsSet()) return nullptr;
  const Vec3 facing = Flat(sent.Facing);
  auto& spawner = BlockSpawn::AddHolder(room, sent.Name, block->Guid, sent.Key);
  // Without ground within 2.5 of the place, the holder stands at the place itself. A facing whose
  // flat length is 0.1 or less gives no usable direction, so the default rotation is taken.
  spawner.Tf().SetPose(Nav::Nearest(sent.Place, GroundReach, DungeonNavAreas::Ground()).value_or(sent.Place),
                       Length(facing) > LeastDistance ? Quat::Look(facing) : Quat());
  BlockSpawn::Equip(spawner, *sent.Enemy, *block, sent.LevelUnit);
  return &spawner;
}
