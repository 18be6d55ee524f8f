// The wild boar: grazes, sits down and falls asleep. In a fight it charges and gores.
#pragma once
#include "game/enemies/framework/beast.hpp"
#include "game/enemies/monsters/monster_controller.hpp"

class BoarAI : public MonsterController, public IBeastKind {
 public:
  class State_IdleSit;
  class State_IdleSleep;

  static Name HitAnimation(float degreesToTheRight);  // for a blow from that direction

  void SetUpStates(StateMachine& stateMachine) override;
  Ptr<AudioEffect> AlertSound() const override { return _alert; }
  void Blocked(DamageValidationEventArgs&) override;

 private:
  class State_IdleStay;
  class State_Alert;
  class State_Attack;

  void ReactToHit(const DamageTakenEventArgs& hit) override;
};

class BoarAI::State_IdleSit : public StateOf<BoarAI, AIStateBase> {
 public:
  void Enter(StateBase*) override { _seated = false; }
  StateBase* Update() override;

 private:
  bool _seated = false;
  UpdateTimer _sitting;
};

class BoarAI::State_IdleSleep : public StateOf<BoarAI, AIStateBase> {
 public:
  void Enter(StateBase*) override;
  StateBase* Update() override;

 private:
  double _timeToWalk = 0;
};
