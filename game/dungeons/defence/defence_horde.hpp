// The enemies of a defence, as its room rolls them. It counts who lives, and clears away the fallen.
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
    Ptr<DungeonEnemySetting> Kind;  // none: nobody comes
    int Level = 1;
    bool IsLimited = false;     // the room holds only so many of his kind
    bool AttacksTrial = false;  // rather than after the hero
  };
  // `time` goes from 0 to 1 while the hero holds out.
  Fighter Next(const DefendEnemyRoll& roll, int wave, double time) const;
  Task<Ref<SceneObject>> Spawn(Fighter fighter, std::string holder, Vec3 position);  // none if he can't be made

  int Alive() const;
  Task<> KillAll();  // who is alive now, one after the other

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
