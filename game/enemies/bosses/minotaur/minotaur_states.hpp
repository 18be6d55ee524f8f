// How the minotaur fights.
#pragma once
#include "game/combat/damage/hit_tags.hpp"
#include "game/enemies/bosses/minotaur/minotaur_ai.hpp"
#include "game/enemies/controller/melee_states.hpp"

struct MinotaurAI::HeavyAttackTag : Shared, IHeavyStrike {};

// Walks at his target. Now and then, if the distance is right, he rams it instead.
class MinotaurAI::State_Chase : public StateOf<MinotaurAI, EnemyController::State_Chase> {
 public:
  State_Chase() : StateOf(Name("Walk"), AnimationData::DefaultCrossFade) {}

 private:
  void Enter(StateBase* lastState) override;
  StateBase* Engage() override;

  float _ramTimerRate = 0;
  UpdateTimer _ramTimer;  // checked only while the distance fits, since IsFired restarts it
};

class MinotaurAI::State_Attack : public StateOf<MinotaurAI, MeleeAttack> {
  StateBase* Act() override;
  Name Choose() const;
  Task<> WarnDuring(Ptr<ITransitionResult> blow);

  const Ptr<HeavyAttackTag> _customAttackData = Make<HeavyAttackTag>();
};

// Turns to the target, paws the ground and runs. What he meets ends it: see MinotaurAI::OnControllerHit.
class MinotaurAI::State_Ram : public StateOf<MinotaurAI, BattleState> {
 public:
  bool Attack() const { return _attack; }  // the run has begun

 private:
  void Enter(StateBase* lastState) override;
  StateBase* Update() override;
  StateBase* Run();
  StateBase* Start();
  bool TurnsToTarget();

  bool _attack = false;
  Task<bool> _startingRam;
  UpdateTimer _hitTimer;
  const Ptr<HeavyAttackTag> _customAttackData = Make<HeavyAttackTag>();
};
