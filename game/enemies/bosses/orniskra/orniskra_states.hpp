// How the Orniskra fights, on the ground and in the air.
#pragma once
#include "game/enemies/bosses/orniskra/orniskra_ai.hpp"
#include "game/enemies/controller/melee_states.hpp"

struct OrniskraAI::IFlyingState {  // marks the states in which it flies
  virtual ~IFlyingState() = default;
};

class OrniskraAI::State_IdleStay : public EnemyController::State_IdleStay {
 public:
  State_IdleStay();

 private:
  StateBase* Update() override { return _playing.State() == TaskState::Running ? this : PlayIdle(); }
};

class OrniskraAI::State_Chase : public StateOf<OrniskraAI, EnemyController::State_Chase> {
 public:
  State_Chase() : StateOf(Name("Run")) {}

 private:
  StateBase* Engage() override;
  UpdateTimer _flyAttackTimer;
};

// Struts about in front of its target. Each time it is entered it draws a new pause between blows, which rage halves.
class OrniskraAI::State_Battle : public StateOf<OrniskraAI, BattleState> {
  void Enter(StateBase* lastState) override;
  void Exit(StateBase* nextState) override;
  StateBase* Update() override;
  bool RisesNow();

  float _nextAnimationTime = -1, _nextAttackTime = 0;
  Name _animation;
  UpdateTimer _nextAnimationTimer, _shieldedAttackTimer, _flyAttackTimer;
};

class OrniskraAI::State_Attack : public StateOf<OrniskraAI, MeleeAttack> {
  StateBase* Act() override;
};

class OrniskraAI::Flight : public StateOf<OrniskraAI, BattleState>, public IFlyingState {
 protected:
  void TakeOff();
  bool IsTakingOff() const { return _takeOff.State() == TaskState::Running; }
  bool IsHeldBack() const;  // true 6 s after TakeOff: a tree or a rock may be in its way
  void Land();
  void Hover();  // rises or sinks until it is 2 to 3 m higher than its home
  static LayerMask Ground();

  Task<bool> _takeOff;  // empty if it flew already
  double _tookOffAt = 0;
};

class OrniskraAI::State_FlyReturnToNest : public Flight {
  void Enter(StateBase*) override { TakeOff(); }
  void Exit(StateBase*) override { Land(); }
  StateBase* Update() override;
};

class OrniskraAI::State_FlyReturnToGround : public Flight {
  void Enter(StateBase*) override { TakeOff(); }
  void Exit(StateBase*) override { Land(); }
  StateBase* Update() override;
  bool CanLand() const;
};

// Rises, backs away, and bombards the ground round its target three times.
class OrniskraAI::State_FlyAttack : public Flight {
  using Points = std::vector<Vec3>;

  void Enter(StateBase* lastState) override;
  StateBase* Update() override;
  Task<> Attack();
  Points ScatterAround(Vec3 target) const;
  Task<> SpawnIndicators(Points points);
  Task<> Volley(Points points);
  void ShootAt(Vec3 point);

  bool _attacking = false;
  Task<> _bombardment;
};
