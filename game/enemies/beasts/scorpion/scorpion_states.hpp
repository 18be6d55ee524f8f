// How the scorpion fights.
#pragma once
#include "game/enemies/beasts/scorpion/scorpion_ai.hpp"
#include "game/enemies/controller/melee_states.hpp"
#include "game/enemies/controller/tools/victim_hold.hpp"

class ScorpionAi::State_Alert : public EnemyController::State_Alert {
 public:
  StateBase* Update() override;  // it may charge at once
};

class ScorpionAi::State_Battle : public StateOf<ScorpionAi, TimedBattle> {
 public:
  State_Battle();
  void Enter(StateBase* lastState) override;
  StateBase* Update() override;
  void Refrain() override { PlayIdle(); }

 private:
  StateBase* Fight(float distance) override;
  StateBase* PlayIdle();
  bool IsAboutToBeStruck() const;

  Task<bool> _dodge;
  Name _idleAnimation;
  float _alterIdleTime = 0;
  UpdateTimer _farAttackTimer, _alterIdleTimer, _grabAttackTimer;
};

// One blow of a claw or of the tail.
class ScorpionAi::State_Attack : public StateOf<ScorpionAi, MeleeAttack> {
 public:
  State_Attack* WithAttackFromFar(bool withTail);

 private:
  StateBase* Act() override;
  Name PickAttack() const;
  void Hit(const AnimationEvent& event);

  bool _farAttack = false;
};

// The charge: it spreads its claws, sprints, and snaps as soon as somebody is between them.
class ScorpionAi::State_AttackGrab : public StateOf<ScorpionAi, BattleState>, public IAttackState {
 public:
  void Enter(StateBase*) override { _enteredAt = Time::Now(); }
  void Exit(StateBase*) override;
  StateBase* Update() override;

 private:
  double _enteredAt = 0;
};

// The bite, which holds whom it catches.
class ScorpionAi::State_AttackBite : public StateOf<ScorpionAi, MeleeAttack> {
 public:
  bool FastAttack = false;  // it follows a charge
  State_AttackBite* WithFastAttack();
  void ReleaseCharacter(bool knockDown);
  void Exit(StateBase*) override;

 private:
  StateBase* Act() override;
  void Hit(const AnimationEvent& event);
  Task<> Grab(Task<bool> bite);

  VictimHold _hold{this};
  Tween _pull;
};
