// The states of kinds that fight at arm's length.
#pragma once
#include "game/enemies/controller/enemy_states.hpp"

class MeleeAttacker;
class MeleeWeapon;

// Circles the target and attacks when it is in reach; behind a shield it bides its time.
class EnemyController::MeleeBattle : public State_Battle {
 public:
  explicit MeleeBattle(AnimationList strafes) : State_Battle(strafes, 3, 5) {}
  void Enter(StateBase* lastState) override;
  StateBase* Update() override;
  bool CanFightFromHere() const override;

 protected:
  static constexpr Name TurnInPlace = "IdleTurn";

  virtual float Reach() const { return Ai()._attackRange; }
  virtual StateBase* FarAttack(float /*distance*/) { return nullptr; }  // from beyond its reach, if it makes one now
  virtual StateBase* Idle(Name animation) { return Stay(animation); }
  virtual StateBase* Circle() { return Idle(Strafe()); }
  virtual bool BidesItsTime() const;                 // between blows; with a shield it does
  virtual bool AwaitsBlow() const { return false; }  // the target's: then it doesn't strike itself

  float _nextAttackTime = 0;
  UpdateTimer _shieldedAttackTimer;
};

// Stays near the target and bides its time: each visit draws a new pause, which counts from the last attack.
class EnemyController::TimedBattle : public State_Battle {
 public:
  explicit TimedBattle(RangedFloat pause, AnimationList strafes = {}) : State_Battle(strafes, 3, 5), _pause(pause) {}
  bool FacesTarget() const override { return true; }
  void Enter(StateBase* lastState) override;
  StateBase* Update() override;
  bool CanFightFromHere() const override;

 protected:
  virtual StateBase* Fight(float distance) = 0;  // it has a target, and nothing is in the way

  bool IsPauseOver() { return IsPauseOver(_attackTimer); }                         // a yes begins the next one
  bool IsPauseOver(UpdateTimer& timer) { return timer.IsFired(_nextAttackTime); }  // for a kind that counts several
  bool IsAttackDue() { return MayAttack() && IsPauseOver(); }
  void RestartPause() { _attackTimer.Reset(); }
  virtual float NextPause() { return _pause.GetRandom(); }
  bool IsTooFar(float distance) const { return distance > Ai()._chaseRange.MaxValue; }

 private:
  RangedFloat _pause;
  float _nextAttackTime = 0;
  UpdateTimer _attackTimer;
};

// Follows the target, sees a blow through to its end, and otherwise lets the kind act.
class EnemyController::MeleeAttack : public State_Attack {
 public:
  bool FacesTarget() const override { return true; }
  void Enter(StateBase*) override;
  StateBase* Update() override;

  // Deals what the attacker's volume finds as a light blow of the weapon.
  static void HitWith(MeleeAttacker& volume, MeleeWeapon& weapon, std::optional<LayerMask> layers = {});
  static void StartSwing(MeleeWeapon& weapon);  // its sound and trail; it forgets whom it has hit

 protected:
  virtual StateBase* Act() = 0;  // between blows
  virtual Ref<AudioEffect> AttackCry() const { return Ai()._attack; }

  // Plays a blow, cries out and turns to the target. None if the animator refuses it.
  Ptr<ITransitionResult> Attack(Name animation, float turnSeconds = QuickTurnSeconds);
  Ptr<ITransitionResult> Attack(const AnimationData& request, float turnSeconds = QuickTurnSeconds);  // 0: no turn
  bool HasStruck() const { return _hasStruck; }  // a blow has begun, in this visit
  bool HasTried() const { return _hasTried; }    // a blow, in this visit

 private:
  Task<bool> _blow;
  bool _hasTried = false, _hasStruck = false;
};
