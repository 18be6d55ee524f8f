/*
 * Chooses, update by update, whether an alert or fighting scorpion charges, chases, turns, strikes
 * or keeps a stance. The battle state does the choosing: it presets on the attack state whether
 * the tail is wanted and returns it. The attack state then makes one try, deals its damage at the
 * animation's "hit" event and hands control back to battle. Whether the tail is still there is
 * asked anew at each choice, since it can be lost in mid-fight.
 */
#include "game/enemies/beasts/scorpion/scorpion_states.hpp"

#include "game/core/random_picks.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"

namespace {
constexpr Name Poised = "Attack Idle", Advance = "Walk", Retreat = "Walk Backward", Dodge = "Dodge";
// Repeats serve as weights: of 14 entries 5 are Poised, 5 Advance, 3 Retreat and 1 Dodge.
constexpr Name ScorpionStances[]{Poised,  Poised,  Poised,  Poised,  Poised,  Advance, Advance,
                                 Advance, Advance, Advance, Retreat, Retreat, Retreat, Dodge};
constexpr Name RightClaw = "Attack R", LeftClaw = "Attack L", Sting = "Attack Tail";
constexpr Name ArmedAttacks[]{RightClaw, RightClaw, LeftClaw, LeftClaw, Sting}, ClawAttacks[]{RightClaw, LeftClaw};

constexpr RangedFloat ScorpionPause{0, 7}, ScorpionStanceSeconds{2, 3};
constexpr float ChargeChanceAtSight = 0.3f, ChargeChanceAtFlight = 0.8f, ChargeChanceInBattle = 0.3f;
constexpr float StingChance = 0.15f, SquarelyFacing = 0.9f;
constexpr double StingSeconds = 5, ChargeSeconds = 10;
constexpr int LeastFlinches = 2, MostFlinches = 4;
}  // namespace

StateBase* ScorpionAi::State_Alert::Update() {
  // The roll is repeated at each update with a valid target, so the chance adds up the longer this
  // state lasts: three updates give 1 - 0.7^3, about 66 percent.
  if (HasValidTarget() && Random::Value() <= ChargeChanceAtSight) return To<State_AttackGrab>();
  return EnemyController::State_Alert::Update();
}

ScorpionAi::State_Battle::State_Battle() : StateOf(ScorpionPause) {}

void ScorpionAi::State_Battle::Enter(StateBase* lastState) {
  TimedBattle::Enter(lastState);
  _idleAnimation = Poised;
}

StateBase* ScorpionAi::State_Battle::Update() {
  // A running dodge suspends the whole battle update, so no attack, turn or new stance is chosen
  // until it ends.
  return _dodge.State() == TaskState::Running ? this : TimedBattle::Update();
}

StateBase* ScorpionAi::State_Battle::Fight(float distance) {
  ScorpionAi& scorpion = Ai();
  if (IsTooFar(distance)) {
    if (Random::Value() <= ChargeChanceAtFlight) return To<State_AttackGrab>();
    return To<State_Chase>();
  }
  // Everything below needs a target squarely in front; until then the scorpion only turns.
  if (FacingOfTarget() < SquarelyFacing) return Stay("Turn", SlowFade);

  // This only fetches the state. The change comes with returning it, so falling through to
  // PlayIdle stays in battle.
  State_Attack& attack = *To<State_Attack>();
  if (scorpion._backTrigger->Activator.IsActive()) return attack.WithAttackFromFar(scorpion.HasTail());
  if (distance < scorpion._attackRange && IsPauseOver()) return attack.WithAttackFromFar(false);
  // The chance is rolled last, so only once the timer has fired and the target is within tail
  // range.
  if (scorpion.HasTail() && _farAttackTimer.IsFired(StingSeconds) && distance < scorpion._farAttackRange &&
      Random::Value() < StingChance)
    return attack.WithAttackFromFar(true);
  if (distance > scorpion._attackRange && _grabAttackTimer.IsFired(ChargeSeconds) &&
      ProbabilitiesUtils::DoExperiment(ChargeChanceInBattle))
    return To<State_AttackGrab>();
  return PlayIdle();
}

bool ScorpionAi::State_Battle::IsAboutToBeStruck() const {
  const Ref<PlayerAttacker> hero = Target()->Find<PlayerAttacker>();
  return hero && hero->IsInAttackTransition() && IsFacingTarget();
}

StateBase* ScorpionAi::State_Battle::PlayIdle() {
  if (IsAboutToBeStruck()) {
    _dodge = Ai()._animator->Play(Dodge)->ExitSuccess();
    return this;
  }
  // Enter resets the animation but not _alterIdleTime, so the time drawn in one battle carries
  // over into the next.
  if (_alterIdleTimer.IsFired(_alterIdleTime)) {
    _idleAnimation = RandomItem(ScorpionStances);
    _alterIdleTime = ScorpionStanceSeconds.GetRandom();
  }
  return Stay(_idleAnimation);
}

ScorpionAi::State_Attack* ScorpionAi::State_Attack::WithAttackFromFar(bool withTail) {
  _farAttack = withTail;
  return this;
}

StateBase* ScorpionAi::State_Attack::Act() {
  if (HasTried()) return To<State_Battle>();
  // The same blow may follow itself without a stance between: while the scorpion fights somebody else, the hero at its
  // back makes it sting again and again.
  const AnimationData request{
      .Animation = PickAttack(), .LockLayer = true, .CrossFade = 0, .IgnoreLocked = true, .TransitionToSelf = true};
  // Must follow PickAttack above, which still reads the flag.
  _farAttack = false;
  if (auto blow = Attack(request, 0)) blow->SubscribeForEvent("hit", this, &State_Attack::Hit);
  return this;
}

// Without a tail the flag is ignored. With one, an unflagged attack can still be a sting, which is
// one of the five armed entries.
Name ScorpionAi::State_Attack::PickAttack() const {
  if (!Ai().HasTail()) return RandomItem(ClawAttacks);
  return _farAttack ? Sting : RandomItem(ArmedAttacks);
}

void ScorpionAi::State_Attack::Hit(const AnimationEvent& event) {
  // Drawn at the hit event, so a blow cut short before it leaves the old limit in force.
  Ai()._maxGetHits = Random::Int(LeastFlinches, MostFlinches + 1);
  Strikes::ById(Ai()._attackers, event);
}
