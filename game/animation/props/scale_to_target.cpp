/*
 * Eases the local scale towards a goal computed from the target's distance.
 */
#include "game/animation/props/scale_to_target.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/scene_object.hpp"

REGISTER_TYPE(ScaleToTarget);

void ScaleToTarget::Describe(Fields& f) {
  f("axis", _axis);
  f("scaler", _scaler);
  f("target", _target);
  f("speed", _speed);
}

void ScaleToTarget::OnEnabled() { _scale = Tf().LocalScale(); }

void ScaleToTarget::OnFrame() {
  if (!_target) return;
  // Axes outside _axis keep scale 1: axis (0, 0, 1), scaler 0.5 and distance 4 give (1, 1, 2).
  const Vec3 goal = Vec3::One - _axis + _axis * (_scaler * Distance(_target->Position(), Tf().Position()));
  _scale = Lerp(_scale, goal, float(Time::Delta()) * _speed);
  Tf().SetLocalScale(_scale);
}
