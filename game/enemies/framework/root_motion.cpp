#include "game/enemies/framework/root_motion.hpp"

#include "engine/data/types.hpp"
#include "engine/navigation/nav_agent.hpp"
#include "game/enemies/framework/ai.hpp"

REGISTER_TYPE(RootMotion);

void RootMotion::Describe(Fields& f) {
  f("ai", _ai);
  f("mover", _mover);
  f("controller", _controller);
}

void RootMotion::OnCreated() {
  if (!_mover) _mover = FindAbove<NavAgent>();
  if (!_controller) _controller = FindAbove<CharacterController>();
  if (!_ai) _ai = FindAbove<AI>();
}

void RootMotion::OnAnimatorMove(Animator& animator) {
  if (const Vec3 way = animator.DeltaPosition(); !MovementDeactivator.IsActive() && way != Vec3::Zero) {
    if (_mover && _mover->IsOnMesh())
      _mover->Move(way);
    else if (_controller && _controller->Enabled())
      _collisionFlags = _controller->Move(way);
  }
  if (const Quat turn = animator.DeltaRotation(); !RotationDeactivator.IsActive() && _ai && turn != Quat::Identity)
    _ai->Tf().SetRotation(Normalized(_ai->Tf().Rotation() * turn));
}
