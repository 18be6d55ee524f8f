// Enemies that a trial of the quarry sends: always the same ones, since they are rolled from the GUID of its block.
#pragma once
#include <string>
#include <string_view>

#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/spawns/block_spawn.hpp"
#include "game/dungeons/spawns/dungeon_enemy_group_settings.hpp"

struct EchoesWaveSource {
  Ref<Transform> Trial;  // parent of the spawners
  PlacedDungeonBlock Placed;
  std::string Key;        // of the trial, within the block
  std::string_view Name;  // for the names of its spawners
};

struct EchoesWaveEnemy {
  std::string Label;  // unique within the trial
  EnemySlotType Slot = EnemySlotType::Melee;
  Ref<DungeonEnemyGroupSettings> Group;
  Ref<Transform> Point;  // the enemy appears on the ground near it
};

// Returns a spawner for one enemy, or null if no enemy fits. The caller may change it at once and then start it: in the
// next frame it starts by itself.
Ref<AsyncObjectSpawner> ReadyEchoesEnemy(const EchoesWaveSource& source, const EchoesWaveEnemy& enemy,
                                         BlockSpawn::Death death);

// Waves of two enemies who come out of the ground: one who fights at close range, and one who shoots.
class EchoesPortalWaves {
 public:
  static constexpr int Waves = 2, Enemies = 2;

  // Starts the spawners of a wave and returns them; `WhenCompleted` of each returns its enemy. `label` names the kind
  // of wave.
  std::vector<Ref<AsyncObjectSpawner>> Spawn(const EchoesWaveSource& source, std::string_view label, int wave) const;
  void Describe(Fields& f);

 private:
  Ptr<DungeonEnemyGroupSettings> _waveGroup;  // null: the enemy group of the block
  std::vector<Ref<Transform>> _wavePoints;
};
