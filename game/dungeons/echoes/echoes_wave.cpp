#include "game/dungeons/echoes/echoes_wave.hpp"

#include "game/dungeons/logic/dungeon_rolls.hpp"

Ref<AsyncObjectSpawner> ReadyEchoesEnemy(const EchoesWaveSource& source, const EchoesWaveEnemy& enemy,
                                         BlockSpawn::Death death) {
  if (!source.Placed.Block || !enemy.Group) return nullptr;
  const std::string key = fmt::format("{}:{}", source.Key, enemy.Label);
  const double unit = DungeonRolls::Unit(source.Placed.Block->Guid, key, "enemy-pick");
  return BlockSpawn::Ready(*source.Trial, source.Placed.Block,
                           {.Name = fmt::format("[{} {}]", source.Name, enemy.Label),
                            .Key = key,
                            .Enemy = enemy.Group->PickEnemy(enemy.Slot, unit),
                            .Place = BlockSpawn::At(enemy.Point),
                            .GroundReach = BlockSpawn::BesidePoint},
                           death);
}

std::vector<Ref<AsyncObjectSpawner>> EchoesPortalWaves::Spawn(const EchoesWaveSource& source, std::string_view label,
                                                              int wave) const {
  std::vector<Ref<AsyncObjectSpawner>> spawners;
  if (_wavePoints.empty() || !source.Placed.Block) return spawners;
  const Ref<DungeonEnemyGroupSettings> ownGroup = _waveGroup;
  const auto group = ownGroup ? ownGroup : source.Placed.Block->EnemyGroup();
  for (int i = 0; i < Enemies; ++i) {
    const size_t point = size_t(wave * Enemies + i) % _wavePoints.size();
    const auto spawner = ReadyEchoesEnemy(source,
                                          {.Label = fmt::format("{}:{}:{}", label, wave, i),
                                           .Slot = i == 0 ? EnemySlotType::Melee : EnemySlotType::Ranged,
                                           .Group = group,
                                           .Point = _wavePoints[point]},
                                          BlockSpawn::Death::Remembered);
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
