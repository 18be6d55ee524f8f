/*
 * Turns the target about an axis by the signed angle between its hanging direction and down, late
 * in each frame. The angle is applied to the rest rotation stored in OnCreated, not to the current
 * one, so turns don't add up.
 */
#include "game/props/hang_down_around_axis.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(HangDownAroundAxis);

void HangDownAroundAxis::Describe(Fields& f) {
  f("target", _target);
  f("axis", _axis);
  f("hangDirection", _hangDirection);
  f("smoothing", _smoothing);
}

void HangDownAroundAxis::OnCreated() {
  if (!_target) _target = &Tf();
  _restLocalRotation = _target->LocalRotation();
}

void HangDownAroundAxis::OnDisabled() {
  if (_target) _target->SetLocalRotation(_restLocalRotation);
}

void HangDownAroundAxis::OnLateFrame() {
  if (!Frozen) UpdateAngle(-Vec3::Up, _smoothing);
  Apply();
}

void HangDownAroundAxis::Freeze(Vec3 down) {
  UpdateAngle(down, 0);
  Frozen = true;
  Apply();
}

void HangDownAroundAxis::UpdateAngle(Vec3 worldDown, float smoothing) {
  constexpr float TooShortSquared = 0.0001f;
  const Quat parent = _target->Parent() ? _target->Parent()->Rotation() : Quat::Identity;
  const Vec3 axis = Normalized(parent * _axis);
  const Vec3 hanging = ProjectOnPlane(parent * _hangDirection, axis), down = ProjectOnPlane(worldDown, axis);
  // With the axis nearly along `worldDown`, or the hanging direction nearly along the axis, there
  // is no usable angle, so the last one stays.
  if (LengthSquared(hanging) <= TooShortSquared || LengthSquared(down) <= TooShortSquared) return;

  const float wanted = SignedAngle(hanging, down, axis);
  // The share depends on the frame time, which keeps the pace independent of the frame rate: a
  // frame of 0.1 s with a smoothing of 0.1 closes 1 - 1/e, about 63%, of the gap.
  if (smoothing > 0)
    _angle += DeltaAngle(_angle, wanted) * Clamp01(1 - std::exp(-float(Time::Delta()) / smoothing));
  else
    _angle = wanted;
}
