// How Medusa fights.
#pragma once
#include "game/enemies/bosses/medusa/medusa_ai.hpp"
#include "game/enemies/controller/melee_states.hpp"

class MedusaAi::State_IdleStay : public EnemyController::State_IdleStay {
 public:
  State_IdleStay();

 private:
  StateBase* MoveOn() override { return PlayIdle(); }  // she never strolls
};

// She gazes or shoots at a target that has climbed out of her reach.
class MedusaAi::State_Chase : public StateOf<MedusaAi, EnemyController::State_Chase> {
 public:
  State_Chase() : StateOf(Name("Move"), AnimationData::DefaultCrossFade) {}

 private:
  StateBase* StandBy() override;
};

// Draws one pause for her blows and shots, and one for the gaze. Each kind of attack has a timer of its own.
class MedusaAi::State_Battle : public StateOf<MedusaAi, TimedBattle> {
 public:
  State_Battle();
  void Enter(StateBase* lastState) override;
  StateBase* Update() override;
  bool CanFightFromHere() const override { return !IsWalledOff(); }  // arrows and gaze need no straight path
  StateBase* AttackFromAfar();                                       // null if she waits

 private:
  StateBase* Fight(float distance) override;
  StateBase* PickAttack(float distance);
  bool IsGazeDue(float distance);

  float _nextPetrificationTime = 0;
  UpdateTimer _farAttackTimer, _shootAttackTimer, _petrificationTimer, _idleSfxTimer;
};

class MedusaAi::State_AttackMelee : public StateOf<MedusaAi, MeleeAttack> {
 public:
  State_AttackMelee* WithAttackFromFar(bool farAttack);

 private:
  StateBase* Act() override;
  AnimationList Blows() const;

  bool _farAttack = false;  // the attack is a lunge
};

// Entered after three hits or a burst of damage, and sometimes instead of a shot: she leaps back or lunges forward, and
// without her tail she only lunges. It needs no target.
class MedusaAi::State_JumpAway : public StateOf<MedusaAi, BattleState> {
 public:
  void Enter(StateBase*) override { _exit = _playing = false; }
  StateBase* Update() override;

 private:
  Task<> Jump();
  bool _exit = false, _playing = false;
};

class MedusaAi::State_AttackShoot : public StateOf<MedusaAi, BattleState>, public IAttackState {
 public:
  void Enter(StateBase*) override;
  void Exit(StateBase*) override { Ai()._bowAim.End(); }
  StateBase* Update() override;

 private:
  Task<> Shoot();
  Ref<SceneObject> AimPoint() const;
  bool _attack = false, _exit = false;
};

// She rises, her eyes light up, and her target turns to stone if it then faces her.
class MedusaAi::State_AttackPetrification : public StateOf<MedusaAi, BattleState>, public IAttackState {
 public:
  void Enter(StateBase*) override;
  void Exit(StateBase*) override;
  StateBase* Update() override;

 private:
  void Gaze();
  void Petrify(SceneObject& target) const;
  bool MeetsEyesOf(const SceneObject& target) const;

  bool _petrification = false;  // her eyes are open
  bool _attack = false;
  Task<bool> _gaze;
};
