// How animations move the hero through the world, and what happens to the things that he runs into.
#include "engine/physics/contacts.hpp"
#include "game/animation/character_animator.hpp"
#include "game/combat/damage/fragile.hpp"
#include "game/combat/health/health.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/player/movement/deadly_edge.hpp"
#include "game/player/movement/platform_carry.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/props/moving_platform.hpp"
#include "game/props/pressure_plate.hpp"

namespace {
constexpr float GroundSnap = 0.2f;
constexpr float LeastBreakingSpeed = 1.2f;  // in the animator's units: only a sprint is faster
constexpr float AllyPushShare = 0.25f, PushImpulse = 5;
}  // namespace

void PlayerMover::OnAnimatorMove(Animator& animator) {
  LastRootMotionDelta = _prevVelocity = {};
  if (!MovementDeactivator.IsActive()) {
    LastRootMotionDelta = animator.DeltaPosition() * RootMotionScaler.Multiplier();
    // The lunge of a blow stops at the edge of pits and water that kill. Otherwise, blows at an enemy in deep water
    // would carry the hero in.
    if (const Vec3 way = Flat(LastRootMotionDelta); _charAnimator->Is("attack") && LeadsToDeath(*this, way))
      LastRootMotionDelta -= way;
    if (!_mover->Enabled()) {
      Tf().SetPosition(Tf().Position() + LastRootMotionDelta);
    } else if (LastRootMotionDelta != Vec3::Zero) {
      _mover->Move(LastRootMotionDelta);
      _prevVelocity = _mover->Velocity();
      if (_charAnimator->IsNot("roll") && !_isDashing) SnapToGround();
    }
  }
  if (!RotationDeactivator.IsActive() && animator.DeltaRotation() != Quat::Identity)
    Tf().SetRotation(Tf().Rotation() * animator.DeltaRotation());
}

// Keeps the hero on the ground while he walks down slopes and stairs.
void PlayerMover::SnapToGround() {
  if (_mover->IsGrounded() || !_mover->Enabled()) return;
  const Vec3 inTheAir = Tf().Position();
  _mover->Move(Vec3::Up * -GroundSnap);
  if (!_mover->IsGrounded()) Tf().SetPosition(inTheAir);
}

void PlayerMover::OnControllerHit(const ControllerHit& hit) {
  Collider& collider = *hit.Collider;
  if (_lastHit.Collider != hit.Collider || _lastHit.Frame != Time::Frame())
    _lastHit = {hit.Collider, Time::Frame(), collider.Find<ICharacterControllerCollide>(),
                collider.FindAbove<MovingPlatform>()};
  _carry->Touch(_lastHit.Platform, hit.Normal);
  if (_lastHit.Callback) _lastHit.Callback->Collide(hit);

  if (_charAnimator->Is("roll") || _charAnimator->Is("fall") || _animator->Float("y") > LeastBreakingSpeed)
    if (auto fragile = collider.FindAbove<Fragile>()) fragile->Break();
  Push(hit);
}

void PlayerMover::Push(const ControllerHit& hit) {
  if (auto walker = hit.Collider.As<CharacterController>())
    if (auto ally = walker->Find<AI>(); ally && ally->IsSummoned && ally->Faction() == Faction::Humans)
      walker->Move(hit.MoveDirection * (hit.MoveLength * AllyPushShare));

  const auto body = hit.Collider->Body();
  if (!body || body->IsKinematic()) return;
  if (auto plate = PressurePlate::Press(*body))
    plate->NotePlayerPress();
  else if (!body->FindAbove<MovingPlatform>())
    body->AddForceAt(hit.MoveDirection * PushImpulse, hit.Point, ForceMode::Impulse);
}
