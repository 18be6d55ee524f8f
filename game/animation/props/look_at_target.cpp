/*
 * Moves a remembered point towards the target and turns the chosen axis to that point, which makes
 * the turn lag.
 */
#include "game/animation/props/look_at_target.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/scene_object.hpp"

REGISTER_TYPE(LookAtTarget);

void LookAtTarget::Describe(Fields& f) {
  f("forward", _forward);
  f("right", _right);
  f("up", _up);
  f("target", _target);
  f("speed", _speed);
}

void LookAtTarget::OnFrame() {
  if (!_target) return;
  // At speed 0.5, a frame of 0.1 seconds covers 5% of the remaining way.
  _lookAtTarget = Lerp(_lookAtTarget, _target->Position(), float(Time::Delta()) * _speed);
  const Vec3 towards = _lookAtTarget - Tf().Position();
  if (_forward)
    Tf().SetRotation(Quat::Look(towards));
  else if (_right || _up)
    Tf().SetRotation(Quat::FromTo(_right ? Vec3::Right : Vec3::Up, towards));
}
