// After a parry, the next heavy attack executes the staggered enemy, or strikes him harder than usual.
#pragma once
#include "game/combat/weapons/weapon.hpp"
#include "game/player/attack/player_attack_start.hpp"

class AI;
class CharacterBase;
class Player;
class PlayerExecution;
class PlayerParry;

class PlayerDeadlyRiposte : public Component {
 public:
  void OnFirstFrame() override;
  void OnLateFrame() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  void OnParried(AI& enemy);
  bool IsWindowOpen() const;
  Ref<CharacterBase> Victim() const;  // the enemy that the hero can execute now, or null
  bool TryExecute(PlayerAttackStart& start);
  Task<> Execute(Ref<CharacterBase> victim, Ref<Weapon> weapon);
  bool TryCounterStrike(PlayerAttackStart& start);
  void OnAttackPlayed(PlayerAttackStart& start);

  Ref<Player> _player;
  Ref<PlayerParry> _parry;
  Ref<PlayerExecution> _execution;
  float _maxDistance = 3;
  float _stabHealthShare = 0.5f;  // of what the victim still has
  float _counterReach = 3;
  Name _rightHandCounter = "straight_sword_main_guard_counter_01";
  Name _leftHandCounter = "straight_sword_main_guard_counter_01 0";
  float _counterExitTime = 0.5f;

  Ref<AI> _parried;
  double _windowEndsAt = 0;
  Ptr<PlayerAttackStart> _counterStrike;  // null once it plays
};
