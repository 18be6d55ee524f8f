// The simplest way to fight: run up, face the target, and strike for as long as it stays in reach.
#pragma once
#include "game/enemies/controller/melee_states.hpp"
#include "game/enemies/framework/blockable_attacker.hpp"

class MonsterController : public EnemyController, public IBlockableAttacker {
 public:
  class State_Chase;
  class State_Attack;
};

class MonsterController::State_Chase : public StateOf<MonsterController, EnemyController::State_Chase> {
 public:
  using StateOf::StateOf;

 private:
  StateBase* Engage() override;
};

// Each blow hits at the event "hit".
class MonsterController::State_Attack : public StateOf<MonsterController, MeleeAttack> {
 public:
  explicit State_Attack(AnimationList attacks) : _attacks(attacks) {}

 protected:
  virtual StateBase* TurnInPlace() = 0;
  virtual void Hit(const AnimationEvent& event);  // with the MeleeAttacker on the enemy's object

 private:
  StateBase* Act() override;
  AnimationList _attacks;
};
