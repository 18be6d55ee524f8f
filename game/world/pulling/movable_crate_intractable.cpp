/*
 * Switches a crate between two ways of moving: physics drives it while it is free, and a character
 * controller walks it in step with the hero while he holds it. Attach and Detach make the switch
 * through SetWalking. In between, Move slides or turns the pair, lets the crate sink, and makes
 * the hero drop it once the two have drifted apart. LieForGood ends both ways of moving.
 */
#include "game/world/pulling/movable_crate_intractable.hpp"

#include "engine/physics/contacts.hpp"
#include "engine/physics/physics.hpp"
#include "engine/tween/tweens.hpp"
#include "game/animation/character_animator.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/props/pressure_plate.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(MovableCrateIntractable);

namespace {
// Moves the two controllers one after the other. If one can't go the whole distance, puts both back and returns false.
// Heights are ignored, since the ground is seldom quite level.
bool MoveTogether(CharacterController& first, CharacterController& second, Vec3 motion) {
  constexpr float Tolerance = 0.001f;
  const Vec3 firstFrom = first.Tf().Position(), secondFrom = second.Tf().Position();
  auto arrives = [&](CharacterController& walker, Vec3 from) {
    walker.Move(motion);
    // The displacement is flattened but the motion isn't, so callers must pass a horizontal
    // motion. If a wall cuts a step of 0.02 m to 0.015, the difference of 0.005 is above the
    // tolerance and counts as blocked.
    return Distance(Flat(walker.Tf().Position() - from), motion) <= Tolerance;
  };
  if (arrives(first, firstFrom) && arrives(second, secondFrom)) return true;
  first.Tf().SetPosition(firstFrom);
  second.Tf().SetPosition(secondFrom);
  return false;
}
}  // namespace

bool MovableCrateIntractable::CanInteract() const {
  if (!_canInteract || IsBusy() || IsDisabled() || !Facade::Player) return false;
  // Compares the middles of the two bounds, so that he can't grab a crate from a ledge well above
  // or below it. A held crate skips this test and can still be released on uneven ground.
  const float hisMiddle = Facade::Player->Mover().Mover().WorldBounds().Center().Y;
  return IsHeld() || std::abs(_collider->WorldBounds().Center().Y - hisMiddle) < MaxYOffset;
}

// Swaps the collider for the controller or back, so that the two don't collide with each other.
// The body is kinematic while walking, or physics would move the crate as well.
void MovableCrateIntractable::SetWalking(bool walks) {
  _collider->SetEnabled(!walks);
  _controller->SetEnabled(walks);
  _body->SetKinematic(walks);
}

void MovableCrateIntractable::OnCreated() {
  if (Enabled()) SetWalking(false);  // otherwise LieForGood was called earlier
}

void MovableCrateIntractable::LieForGood() {
  ShakeOff();
  Disabler().Activate(this);
  SetWalking(false);
  // Has to follow SetWalking(false), which brings the collider back but also hands the body to
  // physics.
  _body->SetKinematic(true);
  SetEnabled(false);
}

// A crate can only be moved upright, so one that has toppled over is turned upright first, on the spot where it lies.
void MovableCrateIntractable::MakeReady(double seconds) {
  // The height of the up vector is the cosine of the tilt, so a crate leaning by up to about 2.6
  // degrees passes as upright.
  constexpr float Level = 0.999f;
  if (Tf().Up().Y > Level) return;
  const Quat lying = Tf().Rotation(), upright = Quat::FromTo(Tf().Up(), Vec3::Up) * lying;
  const Bounds place = _collider->WorldBounds();
  // Turning may shift the bounds, so each step moves the crate back until their middle is over the
  // same spot and their lowest point at the same height. If the turn lowers the bottom by 0.2 m,
  // the crate is raised by 0.2 m.
  auto rise = [this, lying, upright, place](float share) {
    Tf().SetRotation(Slerp(lying, upright, share));
    const Bounds now = _collider->WorldBounds();
    Tf().SetPosition(Tf().Position() + Flat(place.Center() - now.Center()) + Vec3::Up * (place.Min.Y - now.Min.Y));
  };
  _body->SetKinematic(true);
  Tweens::Value(this, 0.f, 1.f, seconds, rise).OnDone(this, [this] {
    if (!IsDisabled()) _body->SetKinematic(IsHeld());  // otherwise a slot has taken the crate, or it lies for good
  });
}

void MovableCrateIntractable::Attach(PlayerPullInteractor& by) {
  SetWalking(true);
  // Move measures the drift against this offset, so it is taken at the moment of the grab.
  _initialGrabOffset = by.Tf().Position() - Tf().Position();
  Pullable::Attach(by);
}

void MovableCrateIntractable::Detach(PlayerPullInteractor& by) {
  SetWalking(false);
  Pullable::Detach(by);
}

void MovableCrateIntractable::Move(PlayerPullInteractor& by) {
  Pullable::Move(by);
  // Physics doesn't pull a kinematic body down, so the controller has to. The sinking speed is
  // constant: with a gravity of 9.81, a frame of 0.02 s asks for about 0.2 m.
  if (_controller->Enabled()) _controller->Move(Physics::Gravity() * float(Time::Delta()));

  const Vec3 offset = by.Tf().Position() - Tf().Position();
  // Compares distances and not directions, because turning leads the hero around the crate. If he
  // grabbed it at 1 m, he drops it below 0.75 m or above 1.25 m.
  if (std::abs(Length(Flat(offset)) - Length(Flat(_initialGrabOffset))) > MaxXZOffset ||
      std::abs(offset.Y - _initialGrabOffset.Y) > MaxYOffset)
    by.Drop();
}

// When the hero pulls he must go first, and when he pushes the crate must.
bool MovableCrateIntractable::Slide(PlayerMover& mover) {
  const Animator& animator = mover.Player().Animator()->Animator();
  const Vec3 speed = mover.Tf().Forward() * animator.Float("y") + mover.Tf().Right() * animator.Float("x");
  const Vec3 motion = speed * float(Time::Delta());
  // A failed try puts both back, so the second order starts from the same place. If both orders
  // fail, nobody moves.
  const bool hasMoved =
      MoveTogether(mover.Mover(), *_controller, motion) || MoveTogether(*_controller, mover.Mover(), motion);
  constexpr float LeastScrapingSpeed = 0.05f;
  // Standing still counts as a successful move too, so the speed decides whether there is a sound.
  return hasMoved && Length(speed) > LeastScrapingSpeed;
}

void MovableCrateIntractable::Turn(PlayerMover& mover) {
  const float sideways = mover.Player().Animator()->Animator().Float("x") * float(Time::Delta());
  // The crate turns by the angle that the hero really covered, so he stays at the same side of it,
  // and if he is blocked it stops too. Multiplying from the left turns it around the world's
  // vertical axis.
  Tf().SetRotation(Quat::AngleAxis(Circle(mover, Tf().Position(), sideways).Degrees, Vec3::Up) * Tf().Rotation());
}

void MovableCrateIntractable::OnCollisionStay(const Collision& collision) {
  if (auto body = collision.Other ? collision.Other->Body() : nullptr) PressurePlate::Press(*body);
}

void MovableCrateIntractable::OnControllerHit(const ControllerHit& hit) {
  constexpr float Shove = 5;
  const auto body = hit.Collider->Body();
  if (!body || body->IsKinematic() || PressurePlate::Press(*body)) return;
  // An impulse is divided by the mass: this one adds up to 0.5 m/s to a body of 10 kg. Applied at
  // the point of contact, it can also spin the body.
  body->AddForceAt(hit.MoveDirection * Shove, hit.Point, ForceMode::Impulse);
}

void MovableCrateIntractable::Describe(Fields& f) {
  Pullable::Describe(f);
  f("body", _body, Fill::Self);
  f("collider", _collider, Fill::Self);
  f("controller", _controller, Fill::Self);
}
