// A horn blower who calls other enemies out of the tunnels, until he dies.
#pragma once
#include <string>
#include <vector>

#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/spawns/block_spawn.hpp"
#include "game/dungeons/spawns/dungeon_enemy_group_settings.hpp"

class AudioEffect;
class GenericPlayerTrigger;
class HealthBase;

// The horn blower only appears in rooms with enemies of his family. Once he is dead, no more enemies are called in this
// room for the rest of the run.
class HewnCaveHornAlarm : public Component, public IDungeonBlockInitializable {
 public:
  static constexpr std::string_view QuestMark = "quest";  // makes the horn blower glint

  static int CallSize(int alive, int perCall, int maxAlive);  // returns how many enemies a call brings

  float CallSeconds() const { return _callSeconds; }
  int PerCall() const { return _perCall; }
  int MaxAlive() const { return _maxAlive; }

  void Initialize(const PlacedDungeonBlock& placed) override;
  void Describe(Fields& f) override;

 private:
  bool IsSilenced() const;
  void OnPlayerEntered();
  Task<> CallLoop();
  void SpawnHornBlower();
  void SpawnTunnelSatyr(int index);
  Ref<AsyncObjectSpawner> Ready(const Ptr<DungeonEnemySetting>& enemy, const Ref<Transform>& point,
                                const std::string& id, BlockSpawn::Death death);

  Guid _guid;
  Ref<GenericPlayerTrigger> _start;
  Ptr<DungeonEnemyGroupSettings> _family;
  Ptr<DungeonEnemySetting> _hornBlower;
  Ref<Transform> _hornPoint;
  std::vector<Ref<Transform>> _tunnelPoints;  // used in turn
  float _callSeconds = 15;
  int _perCall = 2, _maxAlive = 4;
  Ptr<AudioEffect> _callSfx;

  Ref<DungeonBlock> _block;
  std::string _key;
  Ref<Transform> _horn;
  std::vector<Ref<HealthBase>> _tunnel;  // the enemies who came out of it
  Subscription _waiting;
  bool _calling = false;
  int _waves = 0;  // the number of enemies called so far
};
