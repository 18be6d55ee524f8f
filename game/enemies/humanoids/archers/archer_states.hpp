// The states of ArcherAI.
#pragma once
#include "game/enemies/controller/enemy_states.hpp"
#include "game/enemies/humanoids/archers/archer_ai.hpp"

// Backs away or runs after the target, always facing it, until it is in the band and in sight.
class ArcherAI::State_Chase : public StateOf<ArcherAI, EnemyController::State_Chase> {
 public:
  State_Chase();
  StateBase* Update() override;
  void Exit(StateBase*) override;

 private:
  StateBase* StandBy() override;
};

class ArcherAI::State_Battle : public StateOf<ArcherAI, EnemyController::State_Battle> {
 public:
  State_Battle();
  void Enter(StateBase* lastState) override;
  StateBase* Update() override;
  void Exit(StateBase*) override { Ai().DropGuard(); }
  void DrawPause();  // picks a random pause until the next shot
  bool IsShotDue() { return Owner()->ReadyToShoot(_nextAttackTimer, _nextAttackTime); }

 private:
  float _nextAttackTime = 0;
  UpdateTimer _nextAttackTimer;  // runs on through all other states
};

// A kick, a shot, or one or two casts. The routines go on to their ends even when the state is left.
class ArcherAI::State_Attack : public StateOf<ArcherAI, EnemyController::State_Attack> {
 public:
  StateBase* Shoot() {
    _kick = false;
    return this;
  }
  StateBase* Kick() {
    _kick = true;
    return this;
  }

  void Enter(StateBase*) override { _exit = _attacking = false; }
  StateBase* Update() override;
  void Exit(StateBase*) override { _kick = false; }

 private:
  Task<> BowAttack();
  Task<> StaffOrWandAttack();
  Task<> Cast(Name animation, Ref<RangedWeapon> weapon, Ref<SceneObject> aimPoint);
  Ref<SceneObject> AimPoint() const;
  void Begin(Ref<SceneObject> aimPoint);

  bool _kick = false, _exit = false, _attacking = false;
  int _attackIndex = 0;  // with a weapon in each hand he uses them in turns
};

class ArcherAI::State_RunTo : public StateOf<ArcherAI, BattleState> {
 public:
  Vec3 Destination;
  void Enter(StateBase*) override;
  StateBase* Update() override;
};

class ArcherAI::State_LeashReturn : public StateOf<ArcherAI, EnemyController::State_LeashReturn> {
 public:
  State_LeashReturn();
  void Enter(StateBase*) override;

 private:
  void Move() override;
};
