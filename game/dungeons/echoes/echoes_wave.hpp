// Enemies whom a trial of the quarry sends: always the same ones, as its block rolls them.
#pragma once
#include <string>
#include <string_view>

#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/spawns/block_spawn.hpp"
#include "game/dungeons/spawns/dungeon_enemy_group_settings.hpp"

struct EchoesWaveSource {
  Ref<Transform> Trial;  // below which they appear
  PlacedDungeonBlock Placed;
  std::string Key;        // of the trial, within the block
  std::string_view Name;  // for the names of its spawners
};

struct EchoesWaveEnemy {
  std::string Label;  // tells it from all others of the trial
  EnemySlotType Slot = EnemySlotType::Melee;
  Ref<DungeonEnemyGroupSettings> Group;
  Ref<Transform> Point;  // he comes on the ground beside it
};

// Readies one. Whoever asks starts the spawner, and may change it before. None where nobody fits.
Ref<AsyncObjectSpawner> ReadyEchoesEnemy(const EchoesWaveSource& source, const EchoesWaveEnemy& enemy,
                                         BlockSpawn::Death death);

// Two who come out of the ground where the hero has made a mistake: one who fights near, and one who shoots.
class EchoesPortalWaves {
 public:
  static constexpr int Waves = 2, Enemies = 2;

  // They are on their way: `WhenCompleted` of each spawner gives the enemy. `label` names the kind of wave.
  std::vector<Ref<AsyncObjectSpawner>> Spawn(const EchoesWaveSource& source, std::string_view label, int wave) const;
  void Describe(Fields& f);

 private:
  Ptr<DungeonEnemyGroupSettings> _waveGroup;  // else the family of the block
  std::vector<Ref<Transform>> _wavePoints;
};
