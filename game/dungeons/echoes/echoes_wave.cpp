#include "game/dungeons/echoes/echoes_wave.hpp"

#include "engine/navigation/nav.hpp"
#include "game/dungeons/hooks/dungeon_nav_areas.hpp"
#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/spawns/block_spawn.hpp"

Ref<AsyncObjectSpawner> ReadyEchoesEnemy(const EchoesWaveSource& source, const EchoesWaveEnemy& enemy) {
  constexpr float GroundReach = 2;
  if (!source.Placed.Block || !source.Placed.Block->DungeonLevelStage || !enemy.Group || !enemy.Point) return nullptr;
  const DungeonBlock& block = *source.Placed.Block;
  const std::string key = fmt::format("{}:{}", source.Key, enemy.Label);
  const auto setting = enemy.Group->PickEnemy(enemy.Slot, DungeonRolls::Unit(block.Guid, key, "enemy-pick"));
  if (!setting || !setting->Prefab.IsSet()) return nullptr;

  const Vec3 point = enemy.Point->Position();
  auto& spawner =
      BlockSpawn::AddHolder(*source.Trial, fmt::format("[{} {}]", source.Name, enemy.Label), block.Guid, key);
  spawner.Tf().SetPose(Nav::Nearest(point, GroundReach, DungeonNavAreas::Ground()).value_or(point),
                       enemy.Point->Rotation());
  BlockSpawn::Equip(spawner, *setting, block, DungeonRolls::EnemyLevelUnit(block.Guid, key));
  return &spawner;
}

std::vector<Ref<AsyncObjectSpawner>> EchoesPortalWaves::Spawn(const EchoesWaveSource& source, std::string_view label,
                                                              int wave) const {
  std::vector<Ref<AsyncObjectSpawner>> spawners;
  if (_wavePoints.empty() || !source.Placed.Block) return spawners;
  const Ref<DungeonEnemyGroupSettings> ownGroup = _waveGroup;
  const auto group = ownGroup ? ownGroup : source.Placed.Block->EnemyGroup();
  for (int i = 0; i < Enemies; ++i) {
    const size_t point = size_t(wave * Enemies + i) % _wavePoints.size();
    const auto spawner = ReadyEchoesEnemy(source, {.Label = fmt::format("{}:{}:{}", label, wave, i),
                                                   .Slot = i == 0 ? EnemySlotType::Melee : EnemySlotType::Ranged,
                                                   .Group = group,
                                                   .Point = _wavePoints[point]});
    if (!spawner) continue;
    spawner->Overrides.Set({.Name = "skeleton-appear-from-ground"});
    spawner->SpawnAsync();
    spawners.push_back(spawner);
  }
  return spawners;
}

void EchoesPortalWaves::Describe(Fields& f) {
  f("waveGroup", _waveGroup);
  f("wavePoints", _wavePoints);
}
