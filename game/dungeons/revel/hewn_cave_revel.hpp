// Satyrs play the pipes in front of the gates, and to their music the other enemies in the room fight faster. All
// pipers must fall, and then the chieftain who comes to avenge them.
#pragma once
#include <string_view>
#include <vector>

#include "game/combat/character/character_base.hpp"
#include "game/dungeons/logic/rooms/hewn_cave_revel_fight.hpp"
#include "game/dungeons/puzzles/rolled_dungeon_puzzle.hpp"
#include "game/dungeons/spawns/block_spawn.hpp"
#include "game/dungeons/spawns/dungeon_enemy_group_settings.hpp"

class AudioEffect;
class CustomAudioSource3D;
class Template;

class HewnCaveRevel : public RolledDungeonPuzzle<HewnCaveRevelFight> {
 public:
  using DungeonPuzzle::Validate;

  const HewnCaveRevelFight& Fight() const { return Puzzle(); }
  LocString TaskText() const override;

  void OnDestroyed() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  using Spawner = Ref<AsyncObjectSpawner>;

  HewnCaveRevelFight Roll(const Guid&, std::string_view, int floor) const override { return HewnCaveRevelFight(floor); }
  void Solve() override { Puzzle().Solve(); }
  void Arrange() override;
  void OnAttached() override;

  // The fight (hewn_cave_revel.cpp).
  void OnPlayerEntered();
  Task<> PlayOn();
  void OnPiperDown();
  void OnChieftainDown();
  Task<> ShowChieftainHint();

  Spawner Ready(const Ptr<DungeonEnemySetting>& enemy, const Ref<Transform>& point, std::string_view id,
                BlockSpawn::Death death) const;
  Spawner ReadyReveller(const Ptr<DungeonEnemySetting>& enemy, const Ref<Transform>& point, std::string_view id) const;
  void SpawnPipers();
  void SpawnChieftain();
  void SpawnWave(int index);
  void WhenKilled(const SceneObject& enemy, Callback<void()> tell);

  void OnEnemySpawned(AsyncObjectSpawner& spawner, SceneObject& enemy);
  void HealBuffed();
  void StopMusic();  // ends its effect on the enemies

  // The pipers' instruments and music (hewn_cave_revel_pipers.cpp).
  void OnPiperSpawned(int index, SceneObject& piper);
  Ref<CustomAudioSource3D> PlayPart(int index, Vec3 position);
  void EndPart(Ref<CustomAudioSource3D> part);
  Task<> HoldSyrinx(Ref<SceneObject> piper);

  Ref<GenericPlayerTrigger> _start;
  std::vector<Ref<Transform>> _piperPoints, _wavePoints;
  Ref<Transform> _chieftainPoint;
  Ptr<DungeonEnemySetting> _piper, _chieftain;
  Ptr<DungeonEnemyGroupSettings> _waveGroup;
  Ptr<Template> _piperNotes, _syrinx;
  std::vector<Ptr<AudioEffect>> _pipesParts;  // the parts of one tune, all equally long

  std::vector<Ref<HealthBase>> _waves;
  std::vector<Ref<CharacterBase>> _buffed;
  std::vector<Ref<CustomAudioSource3D>> _music;
  int _waveCount = 0;
};
