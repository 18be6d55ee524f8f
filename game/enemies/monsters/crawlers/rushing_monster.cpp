/*
 * Drives a monster that rushes at its target and stands still between blows. While IsRushing
 * holds, Steer moves it at a fixed speed and the clip's root motion is deactivated. In battle it
 * waits until an attack is due, then the attack state plays a random clip from Attacks, whose
 * "hit" event calls the derived class's Hit.
 */
#include "game/enemies/monsters/crawlers/rushing_monster.hpp"

#include "game/core/random_picks.hpp"
#include "game/enemies/controller/melee_states.hpp"
#include "game/enemies/controller/tools/random_looks.hpp"

namespace {
constexpr Name Lurk = "Idle", Rush = "Run";
constexpr RangedFloat RusherPause{0, 4};
}  // namespace

class RushingMonster::State_Attack : public StateOf<RushingMonster, MeleeAttack> {
  StateBase* Act() override {
    if (HasStruck()) return To<EnemyController::State_Battle>();
    const Ptr<ITransitionResult> blow = Attack(RandomItem(Ai().Attacks()));
    // If no attack could be started there is no clip to subscribe to, and it goes back to the
    // chase.
    if (!blow) return To<State_Chase>();
    blow->SubscribeForEvent("hit", &Ai(), &RushingMonster::Hit);
    return this;
  }
};

class RushingMonster::State_Battle : public StateOf<RushingMonster, TimedBattle> {
 public:
  State_Battle() : StateOf(RusherPause) {}

 private:
  StateBase* Fight(float distance) override {
    if (distance < Ai()._attackRange) return IsAttackDue() ? To<State_Attack>() : Stay(Lurk);
    // Beyond the attack range but not yet too far, it stands and waits, neither striking nor
    // chasing.
    return IsTooFar(distance) ? To<State_Chase>() : Stay(Lurk);
  }
};

void RushingMonster::SetUpStates(StateMachine& stateMachine) {
  stateMachine.AddState<State_IdleStill>(Lurk);
  stateMachine.AddState<State_Alert>();
  stateMachine.AddState<State_Chase>(Rush);
  stateMachine.AddState<State_Battle>();
  stateMachine.AddState<State_Attack>();
  stateMachine.AddState<State_LeashReturn>(Rush);
}

void RushingMonster::Describe(Fields& f) {
  EnemyController::Describe(f);
  f("moveSpeed", _moveSpeed);
  f("rotateSpeed", _rotateSpeed);
  f("scale", _scale);
}

void RushingMonster::OnFirstFrame() {
  EnemyController::OnFirstFrame();
  RandomLooks::Size(Tf(), _scale);
  _clipMotion = FindBelow<RootMotion>();
}

bool RushingMonster::IsRushing() const {
  const auto* chase = As<State_Chase>(_ai->StateMachine().CurrentState());
  // A chase that is held up doesn't count as rushing, so the clip's own motion applies again.
  return chase ? !chase->IsHeldUp() : _ai->StateMachine().IsIn<State_LeashReturn>();
}

void RushingMonster::EachFrame() {
  if (_clipMotion) _clipMotion->MovementDeactivator.Set(this, IsRushing());
}

void RushingMonster::Steer(Vec3 direction) {
  if (!IsRushing() || !_mover->Enabled()) return;
  // A deactivated movement stops only the step, and the turn below still happens. At 3 metres a
  // second, a frame of 0.02 seconds moves it 0.06 metres.
  if (!_ai->MovementDeactivator.IsActive()) _mover->Move(direction * (_moveSpeed * float(Time::Delta())));
  TurnTowards(Normalized(Flat(direction)), _rotateSpeed);
}

void RushingMonster::ReactToHit(const DamageTakenEventArgs& hit) {
  // Damage that isn't physical causes neither a flinch nor an alert here.
  if (!IsPhysical(hit.CustomData())) return;
  Flinch("Hit");
  TurnOnAttacker(hit);
  Alert();
}
