/*
 * Three states hand control to one another by what they return: To<> names the next state, while
 * this or Stay keeps the present one. The chase picks a ram or a melee attack by distance, and the
 * attack goes back to the chase when the target is out of range or walled off. The ram turns,
 * plays its start animation and runs once that animation sends "start".
 */
#include "game/enemies/bosses/minotaur/minotaur_states.hpp"

#include "engine/camera/impulse.hpp"
#include "engine/particles/particle_system.hpp"
#include "game/core/random_picks.hpp"
#include "game/save/schema/storage.hpp"

namespace {
constexpr RangedFloat RamPause{10, 20};
constexpr Name MinotaurSlam = "Attack1", MinotaurBlows[]{MinotaurSlam, "Attack2"};
constexpr float SweepTurnSeconds = 1;
}  // namespace

void MinotaurAI::State_Chase::Enter(StateBase* lastState) {
  StateOf::Enter(lastState);
  // Each chase draws its own pause of 10 to 20 s, so the rams don't come at a steady beat.
  _ramTimerRate = RamPause.GetRandom();
}

StateBase* MinotaurAI::State_Chase::Engage() {
  const float distance = Distance(Ai().Tf().Position(), ClosestTargetPoint());
  // The ram is tested before the attack: where the two ranges overlap, a ram that is due wins.
  if (Ai()._ramRange.Contains(distance) && _ramTimer.IsFired(_ramTimerRate)) return To<State_Ram>();
  return distance < Ai()._attackRange && !IsWalledOff() ? To<State_Attack>() : nullptr;
}

StateBase* MinotaurAI::State_Attack::Act() {
  const float distance = Distance(Ai().Tf().Position(), ClosestTargetPoint());
  if (distance > Ai()._attackRange || IsWalledOff()) return To<State_Chase>();
  if (!IsFacingTarget()) return Stay("Turn", SlowFade);

  // The slam comes down where he has marked the ground; the sweep follows his target.
  const Name name = Choose();
  const AnimationData request{.Animation = name, .LockLayer = true, .TransitionToSelf = true};
  const Ptr<ITransitionResult> blow = MeleeAttack::Attack(request, name == MinotaurSlam ? 0 : SweepTurnSeconds);
  // Without a blow there is nothing to warn of or listen to; he stays in this state and the next
  // Act chooses again.
  if (!blow) return this;
  if (name == MinotaurSlam) WarnDuring(blow).Detach();
  // The text of the event names the hit area. The search stops at the first match, so of two areas
  // with one name only the first would strike.
  blow->SubscribeForEvent(this, [this](const AnimationEvent& event) {
    for (const Ref<MeleeAttacker>& area : Ai()._hitAreas)
      if (area->Object().Name == event.Text.Text()) return area->HitColliders({.CustomData = _customAttackData});
  });
  return this;
}

// A target whose animator is in "on-ground" gets the slam for certain; one that isn't, or has no
// CharacterAnimator, gets either blow at random.
Name MinotaurAI::State_Attack::Choose() const {
  const Ref<CharacterAnimator> target = Target()->Find<CharacterAnimator>();
  return target && target->Is("on-ground") ? MinotaurSlam : RandomItem(MinotaurBlows);
}

Task<> MinotaurAI::State_Attack::WarnDuring(Ptr<ITransitionResult> blow) {
  const Ref<ParticleSystem> mark = Ai()._attack1Indicator;
  if (!mark || !Facade::Storage->SharedStorage->Settings.BossesAttackIndicators) co_return;
  mark->Play();
  co_await blow->WaitForExit();
  if (!mark) co_return;
  mark->Stop();
  mark->Clear();
}

// Without this reset a second ram would begin at a run. The set is shared by the hits of one ram,
// so it is emptied here and not between hits in Run.
void MinotaurAI::State_Ram::Enter(StateBase*) {
  _attack = false;
  _startingRam = {};
  Ai()._set.clear();
}

StateBase* MinotaurAI::State_Ram::Update() {
  // The run is tested first because "start" arrives while the start animation may still be
  // playing.
  if (_attack) return Run();
  if (_startingRam.State() == TaskState::Running) return this;
  return TurnsToTarget() ? Stay("Turn", SlowFade) : Start();
}

StateBase* MinotaurAI::State_Ram::Run() {
  constexpr float SecondsBetweenHits = 0.4f;
  if (_hitTimer.IsFired(SecondsBetweenHits))
    Ai()._ramAttacker->HitColliders({.CustomData = _customAttackData, .Set = &Ai()._set});
  if (HasValidTarget()) Ai().TurnTowards(DirectionToTarget(), Ai()._runRotationSpeed);
  return Stay("RamRun");
}

bool MinotaurAI::State_Ram::TurnsToTarget() {
  constexpr float AimedDot = 0.9f;
  // A dot of 0.9 is about 26 degrees off. Without a valid target the answer is false too, so
  // Update goes on to Start instead of turning forever.
  if (!HasValidTarget() || FacingOfTarget() >= AimedDot) return false;
  // A quarter turn is full steering: 45 degrees gives 0.5, and 135 degrees is cut to 1.
  const float turn = std::clamp(AngleTo(Ai().Tf().Forward(), DirectionToTarget()) / 90, -1.f, 1.f);
  Ai()._animator->Animator().SetFloat("x", turn, SteeringDamping, float(Time::Delta()));
  return true;
}

StateBase* MinotaurAI::State_Ram::Start() {
  const auto start = Ai()._animator->Play({.Animation = "RamStart", .LockLayer = true, .ExitFixedTimeOffset = 0.5f});
  if (!start->EntranceSuccess()) return To<State_Chase>();
  _startingRam = start->ExitSuccess();
  start->SubscribeForEvent("start", this, [this] { _attack = true; });
  Ai().Shout(Ai()._attack);
  return this;
}
