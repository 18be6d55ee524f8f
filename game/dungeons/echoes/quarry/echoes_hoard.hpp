// A chest below some ledges. When the hero lays hands on it, harpies appear on the ledges and come down.
#pragma once
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/spawns/dungeon_enemy_setting.hpp"

class AudioEffect;
class DungeonChestSpawner;
class ParticleSystem;

class EchoesHoard : public Component, public IDungeonBlockInitializable {
 public:
  static constexpr int Guardians = 3, LeaderFrom = 7;  // the floor from which one of them is a leader
  static constexpr bool IsLeader(int floor, int index) { return floor >= LeaderFrom && index == 0; }

  bool Woken() const { return _woken; }

  void Initialize(const PlacedDungeonBlock& placed) override;
  void Describe(Fields& f) override;

 private:
  Task<> WatchChest();
  Task<> Wake();
  void Spawn(int index);
  void Drop(SceneObject& guardian, int index) const;

  Guid _guid;
  Ref<DungeonChestSpawner> _chest;
  std::vector<Ref<Transform>> _points, _landings;  // one of each for every guardian
  Ptr<DungeonEnemySetting> _harpy, _leader;
  Ref<ParticleSystem> _dust;
  Ptr<AudioEffect> _sfx;

  Ref<DungeonBlock> _block;
  std::string _key;
  bool _woken = false;
};
