// The states that nearly every kind has. A kind adds them as they are, with its animations, or derives its own.
#pragma once
#include "game/enemies/controller/enemy_controller.hpp"
#include "game/enemies/controller/tools/headway.hpp"
#include "game/enemies/framework/enemy_leash.hpp"

using AnimationList = std::span<const Name>;  // of a constant array; a name listed twice is picked twice as often

class EnemyController::AIStateBase : public StateBase {
 public:
  // How the body moves in this state.
  virtual bool Walks() const { return false; }        // over the ground, whose edge stops it
  virtual bool Pursues() const { return false; }      // along the way to its target, if need be through a narrow gap
  virtual bool FacesTarget() const { return false; }  // false: it faces the next corner of its path, even while waiting

 protected:
  static constexpr float FacingDot = 0.85f;         // about 32 degrees off
  static constexpr float SlowFade = 0.5f;           // for example into running and turning
  static constexpr float QuickTurnSeconds = 0.25f;  // to the target, as a blow begins

  EnemyController& Ai() const { return *_controller; }
  // Returns this enemy's state that is a T or derives from T, or null. Mind which class the name T means: in this file,
  // State_Chase is EnemyController::State_Chase, so a kind's own chase is found if it derives from that. Inside a kind
  // that declares a State_Chase, the name means the kind's class.
  template <class T> T* To() const { return Machine().FindState<T>(); }

  Ref<SceneObject> Target() const;
  bool HasValidTarget() const { return bool(Target()); }
  float DistanceToTarget() const;
  Vec3 ClosestTargetPoint() const;  // of the target's body to this enemy's position
  Vec3 DirectionToTarget() const;   // horizontal
  float FacingOfTarget() const;     // 1 straight ahead, -1 behind
  bool IsFacingTarget() const { return FacingOfTarget() >= FacingDot; }
  bool IsLedToPlace() const;  // whether the target isn't a character, only a place to go to
  bool MayAttack() const;
  bool IsWalledOff() const;    // whether scenery stands between it and its target
  bool IsWayStraight() const;  // whether its path leads straight to its destination; true without a path

  void HeadFor(Vec3 destination) const;  // does nothing while the agent is disabled or off the mesh
  void HeadForTarget() const;
  // Plays an animation and stays in this state. Nothing changes if it plays already, or if the current one is locked.
  StateBase* Stay(Name animation, float crossFade = AnimationData::DefaultCrossFade);

 private:
  const Ref<EnemyController> _controller = HostObject()->Find<EnemyController>();
};

class EnemyController::BattleState : public AIStateBase {};  // in battle: a target doesn't alert the enemy again

// A state of one kind, whose Ai() is of that kind: `class BoarAI::State_IdleSit : public StateOf<BoarAI, AIStateBase>`.
template <class Kind, class Base> class EnemyController::StateOf : public Base {
 public:
  using Base::Base;

 protected:
  Kind& Ai() const { return static_cast<Kind&>(Base::Ai()); }
};

// Plays idle animations, and now and then goes to the next state, MoveOn().
class EnemyController::State_IdleStay : public AIStateBase {
 public:
  enum class Pick { EachTime, OnceForLife };
  explicit State_IdleStay(AnimationList animations, Pick pick = Pick::EachTime)
      : _idleStayAnimations(animations), _pick(pick) {}
  void Initialize(StateMachine& stateMachine) override;
  StateBase* Update() override;

 protected:
  virtual StateBase* MoveOn();  // by default to State_IdleWalk
  StateBase* PlayIdle();

  Task<bool> _playing;
  float _exitOffset = 0;  // ExitFixedTimeOffset of the idle animations, see AnimationData

 private:
  AnimationList _idleStayAnimations;
  Pick _pick;
};

// The calm state of a kind that never strolls.
class EnemyController::State_IdleStill : public State_IdleStay {
 public:
  explicit State_IdleStill(Name animation) : State_IdleStay({}), _animation(animation) {}
  StateBase* Update() override { return Stay(_animation); }

 private:
  Name _animation;
};

// Strolls to some point near its initial place.
class EnemyController::State_IdleWalk : public AIStateBase {
 public:
  explicit State_IdleWalk(Name animation, float radius = 10) : _animation(animation), _radius(radius) {}
  static Vec3 WanderPoint(Vec3 drawn, Vec3 position, float agentRadius);  // a point that is too near is moved away

  bool Walks() const override { return true; }
  void Enter(StateBase*) override;
  StateBase* Update() override;

 private:
  bool HasArrived() const;

  Name _animation;
  float _radius;
};

class EnemyController::State_Alert : public BattleState {
 public:
  StateBase* Update() override;
};

// Runs at the target until it can engage. Where it can't get nearer it stands and faces the target.
class EnemyController::State_Chase : public BattleState {
 public:
  explicit State_Chase(Name animation, float crossFade = SlowFade) : _animation(animation), _crossFade(crossFade) {}
  bool Walks() const override { return true; }
  bool Pursues() const override { return true; }
  bool FacesTarget() const override { return _isHeldUp; }
  bool IsHeldUp() const { return _isHeldUp; }
  void Enter(StateBase*) override { Ai().Murmur(); }
  StateBase* Update() override;
  void Refrain() override { Stay(_isHeldUp ? Stance() : _animation, _crossFade); }

 protected:
  virtual StateBase* Engage();   // the next state, or null to go on running; by default State_Battle, once near enough
  virtual StateBase* StandBy();  // what it does while it can't get nearer
  virtual Name Stance() const { return "Idle"; }
  StateBase* Run(Name gait, float fade);  // runs along its path, or calls StandBy() if that leads nowhere
  Name _animation;
  float _crossFade;

 private:
  bool IsAtEndOfWay() const;
  bool IsRunningInVain();

  Headway _headway;
  bool _isHeldUp = false;
};

// The state between attacks. `Stay(Strafe())` moves the enemy about, in random directions.
class EnemyController::State_Battle : public BattleState {
 public:
  State_Battle(AnimationList strafes, int leastSeconds, int mostSeconds)
      : _strafeDirections(strafes), _leastSeconds(leastSeconds), _mostSeconds(mostSeconds) {}
  bool Walks() const override { return true; }
  void Enter(StateBase*) override { _nextAnimationTime = -1; }
  virtual bool CanFightFromHere() const { return true; }  // false: the chase goes on

 protected:
  Name Strafe();  // the current direction; a new one is drawn when its time is up
  Name _animation;

 private:
  AnimationList _strafeDirections;
  int _leastSeconds, _mostSeconds;
  float _nextAnimationTime = -1;
  UpdateTimer _nextAnimationTimer;
};

class EnemyController::State_Attack : public BattleState, public IAttackState {};  // so no kind forgets IAttackState

class EnemyController::State_LeashReturn : public EnemyLeashReturnState {
 public:
  explicit State_LeashReturn(Name animation, float crossFade = 0.5f) : _animation(animation), _crossFade(crossFade) {}

 protected:
  EnemyController& Ai() const { return *HostObject()->Find<EnemyController>(); }
  StateBase* CalmState() override { return Machine().FindState<State_IdleStay>(); }
  void Move() override { Ai()._animator->Play({.Animation = _animation, .CrossFade = _crossFade}); }

 private:
  Name _animation;
  float _crossFade;
};
