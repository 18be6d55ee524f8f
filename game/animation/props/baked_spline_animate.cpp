/*
 * Turns elapsed time into a share of the spline and puts the object there, frame by frame or when
 * another caller sets the time.
 */
#include "game/animation/props/baked_spline_animate.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/scene_object.hpp"
#include "game/animation/props/baked_spline.hpp"

REGISTER_TYPE(BakedSplineAnimate);

void BakedSplineAnimate::Describe(Fields& f) {
  f("spline", _spline, Fill::Parent);
  f("startOffset", _startOffset);
  f("speed", Speed);
  f("normalizedTime", _currentNormalizedTime);
}

float BakedSplineAnimate::Duration() const { return _spline->TotalLength() / Speed; }

void BakedSplineAnimate::SetNormalizedTime(float time) {
  _currentNormalizedTime = time;
  UpdatePosition(time);
}

void BakedSplineAnimate::UpdatePosition(float currentNormalizedTime) {
  // The offset is added only here, so NormalizedTime() doesn't include it.
  const auto [position, rotation] = _spline->Sample(_startOffset + currentNormalizedTime);
  Tf().SetPose(position, Quat::Look(rotation * Vec3::Up, rotation * Vec3::Forward));
}

void BakedSplineAnimate::OnFrame() {
  // A path without length would mean dividing by zero. With 10 metres at speed 2, a frame of 0.1
  // seconds adds 0.02.
  if (_spline->TotalLength() > 0) SetNormalizedTime(_currentNormalizedTime + float(Time::Delta()) / Duration());
}
