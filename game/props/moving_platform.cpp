/*
 * Compares the platform's pose late in each frame with the previous one and keeps the difference
 * as a shift and a turn. Enabling starts from the present pose, so earlier movement isn't
 * reported.
 */
#include "game/props/moving_platform.hpp"

REGISTER_TYPE(MovingPlatform);

void MovingPlatform::OnEnabled() {
  _prevPosition = Tf().Position();
  _prevRotation = Tf().Rotation();
  _delta = {};
  _turn = {};
}

void MovingPlatform::OnLateFrame() {
  const Vec3 position = Tf().Position();
  const Quat rotation = Tf().Rotation();
  _delta = position - std::exchange(_prevPosition, position);
  _turn = rotation == _prevRotation ? Quat::Identity : rotation * Inverse(_prevRotation);
  _prevRotation = rotation;
}

Vec3 MovingPlatform::DeltaAt(Vec3 point) const {
  // _prevPosition already holds the new position; taking the shift off gives the pivot before the
  // move.
  const Vec3 arm = point - (_prevPosition - _delta);
  return _delta + (_turn * arm - arm);
}
