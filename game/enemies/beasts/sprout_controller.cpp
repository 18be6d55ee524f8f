/*
 * Runs chase, battle and attack for creatures whose animations, size and way of striking come from
 * a Moves table. The table is held by reference, so whoever passes it must keep it alive as long
 * as the controller. Chase and battle can both start a leap, and they share one timer for it. A
 * leap is marked on the attack state and in _canJumpHit together, and leaving the attack clears
 * both.
 */
#include "game/enemies/beasts/sprout_controller.hpp"

#include "game/core/random_picks.hpp"
#include "game/enemies/controller/melee_states.hpp"
#include "game/enemies/controller/tools/random_looks.hpp"

namespace {
constexpr RangedFloat SproutPause{0, 7};
constexpr double LeapSeconds = 8;
constexpr float LeapChanceInChase = 0.1f, LeapChanceInBattle = 0.15f;
}  // namespace

class SproutController::State_Attack : public StateOf<SproutController, MeleeAttack> {
 public:
  // Sets both flags at once so they can't disagree, and returns the state so that a caller can
  // mark and return it in one expression.
  State_Attack* AttackFromFar(bool farAttack) {
    _farAttack = Ai()._canJumpHit = farAttack;
    return this;
  }
  // Runs however the attack ends, so an interrupted leap can't leave _canJumpHit set for later.
  void Exit(StateBase*) override { AttackFromFar(false); }

 private:
  StateBase* Act() override {
    if (HasStruck()) return To<EnemyController::State_Battle>();
    // Kept in a field because AttackCry picks the sound by the same name.
    _chosen = _farAttack ? Ai()._moves.FarAttack : RandomItem(Ai()._moves.Attacks);
    const Ptr<ITransitionResult> blow =
        Attack({.Animation = _chosen, .LockLayer = true, .TransitionToSelf = _farAttack});
    // A leap that hits by landing gets no "hit" handler, or it could strike twice. Near attacks,
    // and leaps without that trait, strike at the event.
    if (blow && !(_farAttack && Ai()._moves.FarAttackHitsByLanding))
      blow->SubscribeForEvent("hit", this,
                              [this](const AnimationEvent& hit) { Strikes::ByIndex(Ai()._attackers, hit); });
    return this;
  }
  Ref<AudioEffect> AttackCry() const override { return Ai().CryOf(_chosen); }

  bool _farAttack = false;
  Name _chosen;
};

class SproutController::State_Chase : public StateOf<SproutController, EnemyController::State_Chase> {
 public:
  using StateOf::StateOf;

 private:
  Name Stance() const override { return Ai()._moves.Guard; }
  StateBase* Engage() override {
    if (StateBase* battle = EnemyController::State_Chase::Engage()) return battle;
    // The roll comes before the timer, so the timer is asked in only about one in ten of the calls
    // that pass the first three tests.
    const bool leaps = DistanceToTarget() < Ai()._farAttackRange && MayAttack() && !IsWalledOff() &&
                       Random::Value() < LeapChanceInChase && Ai()._nextFarAttackTimer.IsFired(LeapSeconds);
    return leaps ? To<State_Attack>()->AttackFromFar(true) : nullptr;
  }
};

class SproutController::State_Battle : public StateOf<SproutController, TimedBattle> {
 public:
  explicit State_Battle(AnimationList strafes) : StateOf(SproutPause, strafes) {}

 private:
  StateBase* Fight(float distance) override {
    // Within near reach it strikes or guards and never leaps; leaps are left to the band between
    // near reach and _farAttackRange.
    if (distance < Ai()._attackRange) return IsAttackDue() ? To<State_Attack>() : Stay(Ai()._moves.Guard);
    if (IsTooFar(distance)) return To<State_Chase>();
    const bool leaps = MayAttack() && Ai()._nextFarAttackTimer.IsFired(LeapSeconds) &&
                       distance < Ai()._farAttackRange && Random::Value() < LeapChanceInBattle;
    return leaps ? To<State_Attack>()->AttackFromFar(true) : Stay(Strafe());
  }
};

void SproutController::AddFightingStates(StateMachine& stateMachine) {
  stateMachine.AddState<State_Chase>(_moves.Walk);
  stateMachine.AddState<State_Battle>(_moves.Strafes);
  stateMachine.AddState<State_Attack>();
  stateMachine.AddState<State_LeashReturn>(_moves.Walk);
}

void SproutController::Describe(Fields& f) {
  EnemyController::Describe(f);
  f("attackers", _attackers);
  f("farAttackRange", _farAttackRange);
  f("strafeRotationSpeed", _strafeRotationSpeed);
}

void SproutController::OnFirstFrame() {
  EnemyController::OnFirstFrame();
  // One factor for all three axes keeps the proportions: a draw of 1.2 gives (1.2, 1.2, 1.2).
  Tf().SetLocalScale(Vec3::One * _moves.Size.GetRandom());
  RandomLooks::Heading(Tf());
}

void SproutController::ReactToHit(const DamageTakenEventArgs& hit) {
  Flinch(_moves.Hit);
  TurnOnAttacker(hit);
  Alert();
}
