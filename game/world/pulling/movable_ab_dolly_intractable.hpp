// A statue or a mirror. The hero can slide it along a straight track, turn it by walking around it, or both.
#pragma once
#include "game/world/pulling/pullable.hpp"

class MovableABDollyIntractable : public Pullable {
 public:
  // Mirrors set these. The camera looks ahead along the first one instead of along the turning part. The second one
  // returns the hero's speed around the mirror.
  Ref<Transform> LookForwardTransformProvider;
  Callback<float()> SideSpeedProvider;

  bool CanMove() const { return _canMove; }
  bool CanRotateY() const { return _canRotateY; }
  float MoveSideSpeed() const { return _moveSideSpeed; }
  bool LookToRotationForward() const { return _lookToRotationForward; }
  Ref<Transform> From() const { return _from; }
  Ref<Transform> To() const { return _to; }
  Ref<Transform> RotateYTransform() const { return _rotateYTransform; }

  bool CanInteract() const override { return IsHeld() || !(IsBusy() || IsDisabled()); }
  void Move(PlayerPullInteractor& by) override;
  // Saves the rotation if there is a YRotationStorage, even if the hero let go because he was hit.
  void Detach(PlayerPullInteractor& by) override;

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  Collider& Handle() const override { return *_lookAtCollider; }
  Transform& Center() const override { return *_movableTransform; }
  bool CanTurn() const override { return _canRotateY && _rotateYTransform; }
  bool Slide(PlayerMover& mover) override;
  void Turn(PlayerMover& mover) override;

  Ref<Collider> _lookAtCollider;
  Ref<Transform> _from, _to, _movableTransform, _rotateYTransform;
  bool _canMove = true, _canRotateY = true, _lookToRotationForward = true;
  float _lookForwardOffset = 10, _moveSideSpeed = 1;
  float _accumulatedMove = 0;  // the sideways distance that the hero's controller hasn't moved yet
};
