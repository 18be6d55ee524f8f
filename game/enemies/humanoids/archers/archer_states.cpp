/*
 * Decides frame by frame where an archer goes and when he may shoot. State_Chase brings him into
 * the band and in sight of the target, State_Battle keeps him there until his pause is over, and
 * State_Attack returns him to State_Chase, which passes him on again. The timer and the length of
 * the pause live in State_Battle, and State_Chase borrows them when he is stuck.
 */
#include "game/enemies/humanoids/archers/archer_states.hpp"

#include "engine/navigation/nav_agent.hpp"

namespace {
constexpr Name Strafes[]{"walk back", "walk left", "walk right"};
constexpr float TurnSeconds = 0.25f, ArrivalRadii = 3, TooNearToFaceMetres = 0.1f;
}  // namespace

ArcherAI::State_Chase::State_Chase() : StateOf(Name()) {}

void ArcherAI::State_Chase::Exit(StateBase*) {
  if (Ai().KindsManner().DropsGuardAfterChase) Ai().DropGuard();
}

StateBase* ArcherAI::State_Chase::Update() {
  if (!HasValidTarget()) return To<State_Alert>();
  // State_Battle also walks him back to his post, so one who keeps his position has nothing to do
  // here.
  if (Ai().KeepsPosition()) return To<State_Battle>();

  const RangedFloat band = Ai()._chaseRange;
  const float distance = DistanceToTarget();
  if (distance < band.MinValue) {
    const Vec3 target = Target()->Tf().Position();
    // A point on his own side of the target, midway in the band: with a band of 6 to 14 and a
    // distance of 3, he heads for 10 from the target. Stopping at MinValue would put him too close
    // again at the target's next step.
    HeadFor(target + Normalized(Ai().Tf().Position() - target) * band.Middle());
    Ai().HoldGuard();
  } else if (distance <= band.MaxValue && Ai()._ai->SeesTarget()) {
    return To<State_Battle>();
  } else {
    HeadForTarget();
  }
  Ai().TurnTowards(DirectionToTarget(), Ai()._strafeRotationSpeed);
  return Run(Ai().Footwork(), Ai().KindsManner().ChaseFade);
}

// While he can get no further, he shoots at a target that he sees, even from outside the band.
StateBase* ArcherAI::State_Chase::StandBy() {
  State_Battle& battle = *To<State_Battle>();
  if (!MayAttack() || !Owner()->SeesTarget() || !battle.IsShotDue()) return StateOf::StandBy();
  // This way into State_Attack bypasses State_Battle::Enter, so the next pause has to be drawn
  // here.
  battle.DrawPause();
  return To<State_Attack>()->Shoot();
}

ArcherAI::State_Battle::State_Battle() : StateOf(Strafes, 2, 4) {}

void ArcherAI::State_Battle::Enter(StateBase* lastState) {
  StateOf::Enter(lastState);
  DrawPause();
}

void ArcherAI::State_Battle::DrawPause() { _nextAttackTime = Ai().PauseBeforeShot(); }

StateBase* ArcherAI::State_Battle::Update() {
  if (!HasValidTarget()) return To<State_Alert>();
  ArcherAI& archer = Ai();
  const bool isOffPost = archer.IsOffPost();
  if (isOffPost)
    HeadFor(archer._initialPlace);
  else
    HeadForTarget();

  if (!archer.KeepsPosition()) {
    const float distance = DistanceToTarget();
    // Either answer leaves this state, so Kicks(), which may be random, is asked once and not in
    // each frame. The test stands before IsShotDue, so a target too close is dealt with before a
    // shot that is due.
    if (distance < archer._chaseRange.MinValue) return archer.Kicks() ? To<State_Attack>()->Kick() : To<State_Chase>();
    if (distance > archer._chaseRange.MaxValue || !archer._ai->SeesTarget()) return To<State_Chase>();
  }
  if (IsShotDue()) return To<State_Attack>()->Shoot();

  Stay(!archer.KeepsPosition() ? Strafe() : isOffPost ? archer.Footwork() : Name("Neutral Idle"));
  archer.HoldGuard();
  archer.TurnTowards(DirectionToTarget(), archer._strafeRotationSpeed);
  return this;
}

void ArcherAI::State_RunTo::Enter(StateBase*) {
  Ai()._ai->RotateTo(Destination, TurnSeconds);
  HeadFor(Destination);
}

StateBase* ArcherAI::State_RunTo::Update() {
  HeadFor(Destination);
  // Arrival is measured in radii of the agent: with a radius of 0.5 he has arrived within 1.5 of
  // the destination.
  if (Distance(Ai().Tf().Position(), Destination) < ArrivalRadii * Ai()._agent->Radius) return To<State_Chase>();
  return Stay("Running");
}

ArcherAI::State_LeashReturn::State_LeashReturn() : StateOf(Name("Movement-Run")) {}

void ArcherAI::State_LeashReturn::Enter(StateBase*) { Owner()->RotateTo(Owner()->Leash().Destination(), TurnSeconds); }

void ArcherAI::State_LeashReturn::Move() {
  StateOf::Move();
  ArcherAI& archer = Ai();
  if (!archer._agent->HasPath()) return;
  const Vec3 way = Flat(archer._agent->SteeringTarget() - archer.Tf().Position());
  // A steering point almost underfoot gives no dependable direction, and facing it would make him
  // twitch.
  if (Length(way) >= TooNearToFaceMetres) archer.TurnTowards(way, archer._strafeRotationSpeed);
}
