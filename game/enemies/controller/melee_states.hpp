// The states of kinds that fight at arm's length.
#pragma once
#include "game/enemies/controller/enemy_states.hpp"

class MeleeAttacker;
class MeleeWeapon;

// Circles the target and attacks when it is in reach. An enemy with a shield pauses between blows.
class EnemyController::MeleeBattle : public State_Battle {
 public:
  explicit MeleeBattle(AnimationList strafes) : State_Battle(strafes, 3, 5) {}
  void Enter(StateBase* lastState) override;
  StateBase* Update() override;
  bool CanFightFromHere() const override;

 protected:
  static constexpr Name TurnInPlace = "IdleTurn";

  virtual float Reach() const { return Ai()._attackRange; }
  virtual StateBase* FarAttack(float /*distance*/) { return nullptr; }  // an attack from beyond its reach, or null
  virtual StateBase* Idle(Name animation) { return Stay(animation); }
  virtual StateBase* Circle() { return Idle(Strafe()); }
  virtual bool BidesItsTime() const;                 // whether it pauses between blows; by default with a shield
  virtual bool AwaitsBlow() const { return false; }  // whether it waits for the target's blow instead of striking

  float _nextAttackTime = 0;
  UpdateTimer _shieldedAttackTimer;
};

// Stays near the target between attacks. Whenever it is entered it draws a new pause, counted from the last attack.
class EnemyController::TimedBattle : public State_Battle {
 public:
  explicit TimedBattle(RangedFloat pause, AnimationList strafes = {}) : State_Battle(strafes, 3, 5), _pause(pause) {}
  bool FacesTarget() const override { return true; }
  void Enter(StateBase* lastState) override;
  StateBase* Update() override;
  bool CanFightFromHere() const override;

 protected:
  virtual StateBase* Fight(float distance) = 0;  // called while it has a target and CanFightFromHere()

  bool IsPauseOver() { return IsPauseOver(_attackTimer); }                         // if true, the next pause starts
  bool IsPauseOver(UpdateTimer& timer) { return timer.IsFired(_nextAttackTime); }  // for a kind with several timers
  bool IsAttackDue() { return MayAttack() && IsPauseOver(); }
  void RestartPause() { _attackTimer.Reset(); }
  virtual float NextPause() { return _pause.GetRandom(); }
  bool IsTooFar(float distance) const { return distance > Ai()._chaseRange.MaxValue; }

 private:
  RangedFloat _pause;
  float _nextAttackTime = 0;
  UpdateTimer _attackTimer;
};

// Strikes at the target. A kind's Act() begins the blows.
class EnemyController::MeleeAttack : public State_Attack {
 public:
  bool FacesTarget() const override { return true; }
  void Enter(StateBase*) override;
  StateBase* Update() override;

  // Deals a light blow of the weapon to whatever the attacker's volume finds.
  static void HitWith(MeleeAttacker& volume, MeleeWeapon& weapon, std::optional<LayerMask> layers = {});
  static void StartSwing(MeleeWeapon& weapon);  // plays its sound and trail, and lets it hit everybody again

 protected:
  virtual StateBase* Act() = 0;  // called between blows; returns the next state
  virtual Ref<AudioEffect> AttackCry() const { return Ai()._attack; }

  // Plays a blow, cries out and turns to the target. Returns null if the animator refuses it.
  Ptr<ITransitionResult> Attack(Name animation, float turnSeconds = QuickTurnSeconds);
  Ptr<ITransitionResult> Attack(const AnimationData& request, float turnSeconds = QuickTurnSeconds);  // 0: no turn
  bool HasStruck() const { return _hasStruck; }  // a blow has begun since the state was entered
  bool HasTried() const { return _hasTried; }    // the same, even if the animator refused the blow

 private:
  Task<bool> _blow;
  bool _hasTried = false, _hasStruck = false;
};
