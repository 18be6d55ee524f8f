// The enemies that attack in a defence. Chooses and spawns them, counts the living ones and removes all but the newest
// bodies.
#pragma once
#include <deque>
#include <string>
#include <vector>

#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/logic/rooms/defend_waves.hpp"
#include "game/dungeons/spawns/dungeon_enemy_setting.hpp"

class HealthBase;

class DefenceHorde : public Entity {
 public:
  enum class Loot { Stays, IsClearedAway };
  DefenceHorde(const Component& trial, Name name, Loot loot = Loot::Stays);

  void SetUp(const PlacedDungeonBlock& placed);

  struct Fighter {
    Ptr<DungeonEnemySetting> Kind;  // null: nobody comes
    int Level = 1;
    bool IsLimited = false;     // counts towards the room's limit of melee enemies
    bool AttacksTrial = false;  // attacks what is defended, not the hero
  };
  // Chooses the next enemy. `time` is the progress of the defence, from 0 to 1.
  Fighter Next(const DefendEnemyRoll& roll, int wave, double time) const;
  Task<Ref<SceneObject>> Spawn(Fighter fighter, std::string holder, Vec3 position);  // null if spawning fails

  int Alive() const;
  Task<> KillAll();  // kills all who are alive now, one after the other

 private:
  struct Member {
    Ref<HealthBase> Health;
    bool IsLimited;
  };
  using Remains = std::deque<Ref<SceneObject>>;  // the oldest first

  int Limited() const;
  void Join(SceneObject& enemy, bool isLimited);
  void OnFallen(SceneObject& enemy);
  void ClearOldest(Remains& remains, size_t kept);

  Ref<const Component> _trial;
  Name _name;
  Loot _loot;
  PlacedDungeonBlock _placed;
  DefendFight _fight{{-1}};

  std::vector<Member> _members;
  int _limitedOnTheirWay = 0;
  Remains _corpses, _drops;
  int _cleared = 0;
};
