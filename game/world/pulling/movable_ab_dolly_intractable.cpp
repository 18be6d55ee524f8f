/*
 * Lets the hero drag an object along a straight track between two points, or turn it about the
 * vertical axis by circling it. Slide and Turn both read his input, let him move, and give the
 * object only the movement that he really made.
 */
#include "game/world/pulling/movable_ab_dolly_intractable.hpp"

#include "engine/data/checker.hpp"
#include "engine/physics/character_controller.hpp"
#include "game/animation/character_animator.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/world/pulling/y_rotation_storage.hpp"

REGISTER_TYPE(MovableABDollyIntractable);

void MovableABDollyIntractable::Move(PlayerPullInteractor& by) {
  Pullable::Move(by);
  if (!CanTurn() || !_lookToRotationForward) return;
  const Vec3 facing = (LookForwardTransformProvider ? LookForwardTransformProvider : _rotateYTransform)->Forward();
  // Closes a share of the gap each frame, about a sixtieth at 60 frames per second, so the point
  // drifts after the object instead of jumping.
  const Vec3 ahead = _movableTransform->Position() + facing * _lookForwardOffset;
  by.MirrorForward().SetPosition(Lerp(by.MirrorForward().Position(), ahead, float(Time::Delta())));
}

// The hero moves first and the dolly follows, so what stops him stops both.
bool MovableABDollyIntractable::Slide(PlayerMover& mover) {
  if (!_canMove) return false;
  const Vec3 a = _from->Position(), b = _to->Position(), axis = Normalized(b - a);
  const Vec3 step = ProjectOn(mover.InputMoveDirection(), axis) * float(Time::Delta());
  const Vec3 next = _movableTransform->Position() + step;
  // A step past either end is refused whole, not shortened: on a 5 m track, an object at 4.98
  // stays there if the step is 0.05.
  if (step == Vec3::Zero || Dot(next - a, axis) < 0 || Dot(next - b, axis) > 0) return false;

  const Vec3 before = mover.Tf().Position();
  mover.Mover().Move(step);
  // Only his movement along the track counts, so sliding sideways off an obstacle doesn't pull the
  // object from its line.
  _movableTransform->SetPosition(_movableTransform->Position() + ProjectOn(mover.Tf().Position() - before, axis));
  return true;
}

void MovableABDollyIntractable::Turn(PlayerMover& mover) {
  constexpr float LeastInput = 0.01f, MostOwed = 0.1f;
  const float input = mover.Player().Animator()->Animator().Float("x");
  // Without input, or when it changes sides, the turn still owed is dropped, so the object doesn't
  // go on turning against the hero's wish.
  if (std::abs(input) < LeastInput || input * _accumulatedMove < 0) _accumulatedMove = 0;
  const float speed = SideSpeedProvider ? SideSpeedProvider() : _moveSideSpeed;
  _accumulatedMove = std::clamp(_accumulatedMove + speed * input * float(Time::Delta()), -MostOwed, MostOwed);

  const Circling went = Circle(mover, _movableTransform->Position(), _accumulatedMove);
  // What Circle couldn't do stays owed for the next frame: 0.06 owed and 0.04 done leaves 0.02.
  // The clamp keeps a blocked hero from saving up more than 0.1.
  _accumulatedMove -= went.Sideways;
  _rotateYTransform->SetRotation(Quat::AngleAxis(went.Degrees, Vec3::Up) * _rotateYTransform->Rotation());
}

void MovableABDollyIntractable::Detach(PlayerPullInteractor& by) {
  if (auto storage = Find<YRotationStorage>()) storage->SaveRotation();
  Pullable::Detach(by);
}

void MovableABDollyIntractable::Describe(Fields& f) {
  Pullable::Describe(f);
  f("lookAtCollider", _lookAtCollider, Fill::Required);
  f("movableTransform", _movableTransform, Fill::Required);
  f("canMove", _canMove);
  f("from", _from);
  f("to", _to);
  f("canRotateY", _canRotateY);
  f("rotateYTransform", _rotateYTransform);
  f("lookToRotationForward", _lookToRotationForward);
  f("lookForwardOffset", _lookForwardOffset);
  f("moveSideSpeed", _moveSideSpeed);
}

void MovableABDollyIntractable::Validate(Checker& check) const {
  check.Expect(!_canMove || (_from && _to), "can move, but has no track");
}
