/*
 * Runs a bird while it sits, and handles its fright, pausing, death and return to life. At rest,
 * OnFrame lets chance decide when it fidgets or leaves. To leave, it asks its flock's controller,
 * which picks a place and answers with FlyToTarget. The state in _doing guards the orders: a dead
 * bird ignores them until its object is enabled again, which revives it.
 */
#include "game/world/birds/ambient_bird.hpp"

#include "engine/animation/animator.hpp"
#include "engine/data/types.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "game/world/birds/ambient_bird_controller.hpp"
#include "game/world/birds/bird_chance.hpp"
#include "game/world/birds/bird_targets.hpp"

REGISTER_TYPE(AmbientBird);

namespace {
constexpr Name IdleState = "Idle", Agitation = "IdleAgitated";
constexpr float FidgetsPerSecond = 0.33f, LeavesPerSecond = 0.1f;
constexpr float StillThere = 0.05f;  // metres from its place

struct IdleBehaviour {
  float UpTo;  // the first behaviour whose UpTo is above a random number from 0 to 1 is chosen
  Name Trigger;
  int Hop = 0;  // if not 0, the bird hops instead
};
// Each chance is the gap to the UpTo before it: a draw of 0.55 is past 0.5 and below 0.6, so the
// bird preens, with a chance of 0.1. Infinity at the end makes sure that the search finds an
// entry.
constexpr IdleBehaviour IdleBehaviours[] = {{0.3f, "sing"}, {0.5f, "peck"}, {0.6f, "preen"}, {0.7f, "ruffle"},
                                            {0.85f, {}, 1}, {0.9f, {}, -2}, {0.95f, {}, 2},  {Infinity, {}, -1}};
}  // namespace

void AmbientBird::Describe(Fields& f) {
  f("speedScale", _speedScale);
  f("songs", _songs);
  f("flyAwaySounds", _flyAwaySounds);
  f("fleeCrows", _fleeCrows);
  f("agitationLevel", _agitationLevel);
  f("solidColliderOnLanding", _solidColliderOnLanding);
  f("animator", _animator, Fill::Self);
  f("body", _body, Fill::Self);
  f("birdCollider", _birdCollider, Fill::Self);
  f("solidCollider", _solidCollider, Fill::Self);
  f("voice", _voice, Fill::Self);
}

void AmbientBird::SetController(AmbientBirdController& controller) { _controller = &controller; }
float AmbientBird::Scale() const { return _controller->BirdScale(); }
void AmbientBird::Level() { Tf().SetRotation(Quat::Euler(0, Tf().Rotation().ToEuler().Y, 0)); }

void AmbientBird::OnEnabled() {
  _animator->SetFloat(Agitation, _agitationLevel);
  // The flock reuses its birds, so a bird that died comes back to life when it is switched on
  // again.
  if (_doing == Activity::Dead) Revive();
}

void AmbientBird::OnFrame() {
  if (_doing == Activity::Resting && !_paused) OnGroundBehaviors();
}

void AmbientBird::OnGroundBehaviors() {
  // UnPauseBird leaves the body non-kinematic even if the bird was sitting, so this holds it in
  // place again.
  if (!_body->IsKinematic()) _body->SetKinematic(true);
  // While another animation plays, the bird neither starts a new fidget nor decides to leave.
  if (!_animator->Current(0).Is(IdleState)) return;
  const auto seconds = float(Time::Delta());
  // Scaling by the frame's length keeps the rate independent of the frame rate. At 60 frames per
  // second the chance is 0.0055 per frame, or about one fidget in three idle seconds.
  if (BirdChance::Value() < seconds * FidgetsPerSecond) Fidget();
  if (BirdChance::Value() < seconds * LeavesPerSecond) FlyAway();
}

// On a perch it sings instead of ruffling its feathers or hopping: there is nothing to hop onto.
void AmbientBird::Fidget() {
  const float draw = BirdChance::Value();
  const IdleBehaviour& chosen = *std::ranges::find_if(IdleBehaviours, [&](auto& one) { return draw < one.UpTo; });
  const bool isPerched = _target && _target->Find<AmbientBirdPerchTarget>();
  if (isPerched && (chosen.Hop != 0 || chosen.Trigger == Name("ruffle")))
    _animator->SetTrigger("sing");
  else if (chosen.Hop != 0)
    _animator->SetInteger("hop", chosen.Hop);
  else
    _animator->SetTrigger(chosen.Trigger);
  _animator->SetFloat(Agitation, BirdChance::Value());
}

bool AmbientBird::OnAnimationEvent(Name function, const AnimationEvent&) {
  // Fidget sets the hop and leaves it set; this event from the animation clears it.
  if (function == Name("ResetHopInt")) {
    _animator->SetInteger("hop", 0);
    return true;
  }
  if (function != Name("PlaySong")) return false;
  if (_doing != Activity::Dead && !_songs.empty()) _voice->PlayOver(BirdChance::AnyOf(_songs));
  return true;
}

void AmbientBird::FlyAway() {
  if (_doing != Activity::Dead && _controller) _controller->BirdFindTarget(*this);
}

void AmbientBird::Flee() {
  if (_doing == Activity::Dead || !_controller) return;
  _voice->Stop();
  _animator->Play("fly");
  // The height grows with the bird: at a scale of 2, it flees to a point 20 above its present
  // place. No target object is passed, as the point is in the air.
  FlyToTarget(Tf().Position() +
              Vec3{float(BirdChance::Int(-100, 100)), 10, float(BirdChance::Int(-100, 100))} * Scale());
}

void AmbientBird::CrowIsClose() {
  if (_fleeCrows) Flee();
}

// The body receives the trigger events of all its colliders, and a crow has a wide one. So this checks that the other
// bird touches the collider of the bird itself.
void AmbientBird::OnTriggerEnter(Collider& other) {
  if (other.Find<AmbientBird>() && other.WorldBounds().Touches(_birdCollider->WorldBounds())) FlyAway();
}

void AmbientBird::OnTriggerExit(Collider& other) {  // the bird has hopped off its patch
  if (_doing != Activity::Resting || !other.Find<AmbientBirdTarget>()) return;
  // Leaving a patch other than its own target doesn't matter. Without a target, any patch counts.
  if (_target && _target.Get() != &other.Object()) return;
  const Vec3 here = Tf().Position();
  // A bird still within 5 cm of the patch's centre or of its landing point has not really left.
  if (Distance(here, other.Tf().Position()) > StillThere && Distance(here, _targetPosition) > StillThere) FlyAway();
}

void AmbientBird::PauseBird() {
  // A second pause must stop here, or it would save the speed of 0 as the original one.
  if (_doing == Activity::Dead || std::exchange(_paused, true)) return;
  _originalAnimSpeed = std::exchange(_animator->Speed, 0.f);
  // The velocity has to be read before the body becomes kinematic.
  _originalVelocity = _body->IsKinematic() ? Vec3::Zero : _body->Velocity();
  _body->SetKinematic(true);
  _voice->Stop();
}

void AmbientBird::UnPauseBird() {
  if (_doing == Activity::Dead || !std::exchange(_paused, false)) return;
  _animator->Speed = _originalAnimSpeed;
  _body->SetKinematic(false);
  _body->SetVelocity(_originalVelocity);
}

void AmbientBird::KillBird() {
  if (_doing == Activity::Dead) return;
  // This has to come before the state changes: UnPauseBird ignores a dead bird, and the animator
  // would stay at speed 0 and never show the death.
  UnPauseBird();
  _doing = Activity::Dead;
  if (_controller) _controller->FeatherEmit(Tf().Position());
  _animator->SetTrigger("die");
  _animator->AppliesRootMotion = false;
  AbortFlyToTarget();

  // Revive needs these. As a dead bird returns above, the shrunken box below is never saved as the
  // living one.
  _livingCenter = _birdCollider->Center();
  _livingSize = _birdCollider->Size();
  // The box turns from a trigger into a thin solid slab, so that the falling body can come to rest
  // on something.
  _birdCollider->SetTrigger(false);
  _birdCollider->SetCenter({});
  _birdCollider->SetSize(Vec3{0.1f, 0.01f, 0.1f} * (_controller ? Scale() : 1));
  _body->SetKinematic(false);
  _body->SetGravity(true);
  _solidCollider->SetEnabled(false);
}

void AmbientBird::KillBirdWithForce(Vec3 force) {
  // KillBird has the same check, but its return would not keep the force from a bird that is
  // already dead.
  if (_doing == Activity::Dead) return;
  // Killing comes first because it makes the body non-kinematic, and a kinematic body does not
  // react to forces.
  KillBird();
  _body->AddForce(force);
}

void AmbientBird::Revive() {
  _birdCollider->SetCenter(_livingCenter);
  _birdCollider->SetSize(_livingSize);
  _birdCollider->SetTrigger(true);
  // This must precede FlyAway, which does nothing for a dead bird.
  _doing = Activity::Resting;
  _body->SetGravity(false);
  _animator->Play(IdleState);
  Revived.RaiseGuarded();
  FlyAway();
}
