// The states in which the Limos fights. State_GrabAndBite and State_Leech are in limos_draining.cpp.
#pragma once
#include "game/enemies/controller/melee_states.hpp"
#include "game/enemies/controller/tools/victim_hold.hpp"
#include "game/enemies/framework/melee_attacker.hpp"
#include "game/enemies/giants/limos_ai.hpp"

struct LimosAI::IUnflinching {  // marks the states that hits don't interrupt
  virtual ~IUnflinching() = default;
};

class LimosAI::State_ReturnToIdle : public StateOf<LimosAI, BattleState> {
  StateBase* Update() override;
};

// The less health it has left, the more it leeches, seizes and leaps.
class LimosAI::State_Battle : public StateOf<LimosAI, TimedBattle> {
 public:
  State_Battle();

 private:
  void Enter(StateBase* lastState) override;
  StateBase* Fight(float distance) override;
  StateBase* InReach(float health);
  StateBase* OutOfReach(float health, float distance);

  float _nextLeechTime = 0, _nextGrabTime = 0;
  UpdateTimer _leechTimer, _grabTimer;
};

class LimosAI::State_Attack : public StateOf<LimosAI, MeleeAttack>, public IUnflinching {
  StateBase* Act() override;
};

// Turns in place until it faces its aim, even if the path there leads another way, and then runs one routine.
class LimosAI::AimedMove : public StateOf<LimosAI, BattleState>, public IAttackState, public IUnflinching {
 protected:
  void Enter(StateBase*) override { _exit = _playing = false; }
  // Returns the animation once it has begun, and null until then. It doesn't turn for an aim within `nearMetres`.
  Ptr<ITransitionResult> FaceAndPlay(Vec3 aim, Name animation, float nearMetres);
  bool FeedsUntil(const Task<bool>& end) const;

  bool _playing = false, _exit = false;
};

class LimosAI::State_JumpAway : public StateOf<LimosAI, BattleState>, public IUnflinching {
  StateBase* Update() override;
};

// The flight goes on to its end even if the state is left.
class LimosAI::State_JumpAttack : public AimedMove {
 public:
  struct HeavyStrike;
  StateBase* ToPosition(Vec3 position);  // by default it leaps at its target
  bool BreakOffFlight();                 // returns whether it was in the air
  void Initialize(StateMachine&) override;

 private:
  void Enter(StateBase* lastState) override;
  StateBase* Update() override;
  void Exit(StateBase*) override;

  bool IsHeld() const { return Owner()->MovementDeactivator.IsActive(); }
  Task<> Jump(Ptr<ITransitionResult> takeOff);
  std::optional<Vec3> LandingPoint() const;
  std::optional<Vec3> GroundAt(Vec3 point) const;
  void Fly();
  void Land();
  void DropIfStiff(CharacterBase& limos);

  std::optional<Vec3> _toPosition;
  Vec3 _jumpTo;
  Tween _flight;
};

class LimosAI::State_GrabAndBite : public AimedMove {
  StateBase* Update() override;
  void Exit(StateBase*) override { Ai()._animator->SetLocked(false); }  // so that the next animation ends the bite
  Task<> GrabAndBite(Ptr<ITransitionResult> grab);

  VictimHold _hold{this};
};

// Drains whoever stays where the target stood.
class LimosAI::State_Leech : public AimedMove {
  StateBase* Update() override;
  Task<> Leech(Ptr<ITransitionResult> leech);
  void Drain(Vec3 point);
};
