/*
 * Gives a walking monster its animations, its steering and its death as a ragdoll. The states and
 * their order come from MonsterController; here they get their clips, and the attack state gets
 * its own way to turn. A hit passes through ReactsTo, which also remembers where it came from, and
 * Collapse later uses that place to push the body.
 */
#include "game/enemies/monsters/generic_ai.hpp"

#include "engine/data/types.hpp"
#include "engine/navigation/nav_agent.hpp"
#include "game/animation/ragdoll.hpp"

REGISTER_TYPE(GenericAI);

namespace {
constexpr Name GenericWalk = "Satyr_Male_Walk";
constexpr Name GenericIdles[]{"Satyr_Male_Idle"};
constexpr Name GenericAttacks[]{"Satyr_Attack_01", "Satyr_Attack_02"};
constexpr float DeathPush = 500;
}  // namespace

class GenericAI::State_Attack : public StateOf<GenericAI, MonsterController::State_Attack> {
 public:
  using StateOf::StateOf;

 private:
  StateBase* TurnInPlace() override {
    Ai().EaseTowards(DirectionToTarget(), Ai()._rotationSpeedInPlace);
    return Stay(GenericWalk, 0.1f);  // at a run it would circle its target for ever
  }
};

void GenericAI::SetUpStates(StateMachine& stateMachine) {
  stateMachine.AddState<State_IdleWalk>(GenericWalk);
  stateMachine.AddState<State_IdleStay>(GenericIdles);
  stateMachine.AddState<State_Alert>();
  stateMachine.AddState<State_Chase>(Name("Satyr_Male_Run"));
  stateMachine.AddState<State_Attack>(GenericAttacks);
}

void GenericAI::Describe(Fields& f) {
  MonsterController::Describe(f);
  f("ragdoll", _ragdoll, Fill::Self);
  f("rotationSpeed", _rotationSpeed);
  f("rotationSpeedInPlace", _rotationSpeedInPlace);
}

void GenericAI::OnCreated() {
  MonsterController::OnCreated();
  // The ragdoll stays off until Collapse, so that physics doesn't pull at the animated body.
  _ragdoll->Deactivate();
}

void GenericAI::Steer(Vec3 direction) {
  // It stops turning only near the end of its path: if it did so near a corner, it would run into the wall.
  if (_agent->RemainingDistance() < _agent->Radius) {
    // Within one agent radius of the end the path is dropped and the heading kept, instead of
    // turning after a point that is almost underfoot.
    _agent->ResetPath();
    return;
  }
  EaseTowards(direction, _rotationSpeed);
}

bool GenericAI::ReactsTo(const DamageTakenEventArgs& hit) {
  // Stored before the test, because the deadly hit gets no reaction but Collapse still needs its
  // origin. A hit without a damager counts as coming from the monster's own position.
  _lastDamagerPosition = (hit.Damager ? hit.Damager->Tf() : Tf()).Position();
  return _health->IsAlive() && !AI::IsDamageOverTimeTick(hit.CustomData());
}

void GenericAI::ReactToHit(const DamageTakenEventArgs& hit) {
  Stagger();
  WakeUp(hit);
}

void GenericAI::Collapse(const DamageTakenEventArgs&) {
  // The animator has to stop first, or it would go on posing the bones that the ragdoll is to
  // move.
  _animator->SetEnabled(false);
  _animator->Animator().SetEnabled(false);
  _ragdoll->Activate(_lastDamagerPosition, DeathPush);
}
