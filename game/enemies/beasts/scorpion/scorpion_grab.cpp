// The charge, the bite and the hold.
#include "engine/tween/transform_tweens.hpp"
#include "game/enemies/beasts/scorpion/scorpion_states.hpp"

namespace {
// SpreadSeconds and SprintSeconds add up, so a charge lasts 4.5 seconds at most.
constexpr double SpreadSeconds = 0.5, SprintSeconds = 4, PullSeconds = 0.25, HoldSeconds = 3;
constexpr float FastBiteFade = 0.1f;

Ref<CharacterBase> BetweenClaws(const ScorpionAi& scorpion, MeleeAttacker& claws) {
  auto canGrab = [&](CharacterBase& character) { return scorpion.CanGrab(character); };
  return VictimHold::FindVictim(claws, {.Accepts = canGrab});
}
}  // namespace

// Works by the time since the state was entered. For the first half second the claws only spread,
// then the scorpion sprints and looks for a victim at every update. A catch leads to the fast
// bite; a lost target or the end of the time leads back to the chase.
StateBase* ScorpionAi::State_AttackGrab::Update() {
  const double seconds = Time::Now() - _enteredAt;
  if (!HasValidTarget() || seconds >= SpreadSeconds + SprintSeconds) return To<State_Chase>();
  HeadForTarget();
  Ai()._animator->Play("WideClawsPose", ClawsLayer);
  if (seconds < SpreadSeconds) return this;
  Stay("Sprint");
  if (BetweenClaws(Ai(), *Ai()._grabAttacker)) return To<State_AttackBite>()->WithFastAttack();
  return this;
}

// HoldClaws doesn't touch the layer while too few arrows have hit, so the wide pose would stay
// without this.
void ScorpionAi::State_AttackGrab::Exit(StateBase*) { Ai()._animator->Play("None", ClawsLayer); }

// Returns the state itself, so that it can be chained onto To in a transition. Exit clears the
// flag, or the next ordinary bite would be fast as well.
ScorpionAi::State_AttackBite* ScorpionAi::State_AttackBite::WithFastAttack() {
  FastAttack = true;
  return this;
}

void ScorpionAi::State_AttackBite::Exit(StateBase*) {
  ReleaseCharacter(true);
  FastAttack = false;
}

StateBase* ScorpionAi::State_AttackBite::Act() {
  if (HasTried()) return To<State_Battle>();
  const Ptr<ITransitionResult> bite = Attack({.Animation = FastAttack ? Name("Attack Bite Fast") : Name("Attack Bite"),
                                              .LockLayer = true,
                                              .CrossFade = FastAttack ? FastBiteFade : AnimationData::DefaultCrossFade,
                                              .IgnoreLocked = true});
  if (!bite) return this;
  bite->SubscribeForEvent("hit", this, &State_AttackBite::Hit);
  // The end of this bite is captured along with the handler, so that Grab can watch it while it
  // holds the victim.
  bite->SubscribeForEvent("grab", this, [this, end = bite->ExitSuccess()] { Grab(end).Detach(); });
  bite->SubscribeForEvent("release", this, [this] { ReleaseCharacter(true); });
  return this;
}

void ScorpionAi::State_AttackBite::Hit(const AnimationEvent& event) {
  const Ref<CharacterBase> victim = _hold.Victim();
  // A bite that holds nobody strikes as an ordinary attack, through the attackers chosen by the
  // event's id.
  if (!victim) {
    Strikes::ById(Ai()._attackers, event);
    return;
  }
  const Ref<Collider> body[]{victim->Find<Collider>()};  // a held victim is hit even outside the volumes
  for (auto attacker : Ai()._attackers)
    if (attacker->AttackerId() == event.Integer) attacker->DefaultHitDelegate(body);
}

// The bite also ends when the scorpion dies, and this routine when its object is destroyed.
Task<> ScorpionAi::State_AttackBite::Grab(Task<bool> bite) {
  if (!Machine().IsIn<State_AttackBite>()) co_return;  // the animation has outlasted the state
  // Searched anew, because the character that ended the charge may have slipped away since, and an
  // ordinary bite hasn't searched at all.
  const Ref<CharacterBase> victim = BetweenClaws(Ai(), *Ai()._grabAttacker);
  if (!victim) {
    Ai()._animator->Interrupt(0);
    co_return;
  }

  // Lets go however the routine ends, even if it is destroyed while waiting. After a normal end
  // this is a second release, so ReleaseCharacter has to bear being called with nobody held.
  Finally letGo{[&] { ReleaseCharacter(false); }};
  _hold.Take(*victim, {.Animation = "Scorpion-Grabbed", .LockLayer = true});
  const Vec3 claws = Ai()._grabbedCharacterAnchor->Position();
  // Takes the height from the victim and not from the anchor, so the pull aims level.
  const Vec3 place = _hold.RoomTowards({claws.X, victim->Tf().Position().Y, claws.Z});
  _hold.Pin();
  _pull = Tweens::Move(victim->Tf(), place, PullSeconds);

  auto isBiteOver = [&] { return bite.State() != TaskState::Running; };
  const double tiredAt = Time::Now() + HoldSeconds;
  // Whichever comes first ends the hold: the victim is gone or already released, the bite is over,
  // or 3 seconds have passed. If time runs out during the bite, the victim lands on its feet; if
  // the bite is over, it is knocked down.
  co_await Wait::Until(this, [&] { return !_hold.Victim() || isBiteOver() || Time::Now() >= tiredAt; });
  ReleaseCharacter(isBiteOver());
}

void ScorpionAi::State_AttackBite::ReleaseCharacter(bool knockDown) {
  // The pull is stopped first, or it would go on moving a character that has been let go within
  // its quarter of a second.
  _pull.Kill();
  _hold.Release(knockDown ? VictimHold::Landing::KnockedDown : VictimHold::Landing::OnFeet);
}
