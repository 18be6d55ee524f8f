/*
 * Simulates the load as a damped pendulum with two angles, along the boom's motion and outwards.
 * Each late frame derives the boom's acceleration from its change of speed, advances the angles in
 * short steps, limits them and poses both transforms. `OnCreated` must have stored the resting
 * rotations and axes first, since every pose is built from them. Enabling starts from the steady
 * hang for the current speed, so there is no jolt.
 */
#include "game/dungeons/echoes/traps/echoes_boom_sway.hpp"

#include "game/dungeons/echoes/traps/echoes_turning_boom.hpp"

REGISTER_TYPE(EchoesBoomSway);

void EchoesBoomSway::OnCreated() {
  constexpr float LeastRadius = 0.01f;
  if (!_beam || !_swing) {
    SetEnabled(false);
    return;
  }
  _swingRest = _swing->LocalRotation();
  _beamRest = _beam->LocalRotation();
  const Transform* mast = _beam->Parent();
  // Measured in the space of the beam's parent, so the axes stay valid while the mast turns.
  const Vec3 arm = Flat(mast ? mast->ToLocal(_swing->Position()) : _swing->LocalPosition());
  _radius = Length(arm);
  // A load almost on the mast's axis has no usable direction, and dividing by its radius could
  // give NaN.
  _outward = _radius > LeastRadius ? arm / _radius : Vec3::Right;
  _forward = Cross(Vec3::Up, _outward);
}

void EchoesBoomSway::OnEnabled() {
  _omega = AngularSpeed();
  _angle = Rest();
  _velocity = {};
  Apply();
}

void EchoesBoomSway::OnDisabled() {
  if (_swing) _swing->SetLocalRotation(_swingRest);
  if (_beam) _beam->SetLocalRotation(_beamRest);
}

float EchoesBoomSway::AngularSpeed() const { return _boom ? _boom->Speed() * 2 * Pi / _boom->Period() : 0; }

// The trail grows with speed and changes sign with it, while the outward angle grows with its
// square. At speed -0.5 the defaults give 2.5 degrees along the motion and 0.625 outwards.
Vec2 EchoesBoomSway::Rest() const {
  const float speed = _boom ? _boom->Speed() : 0;
  return {ToRadians(-_trailDegrees * speed), ToRadians(_outwardDegrees * speed * speed)};
}

void EchoesBoomSway::OnLateFrame() {
  const float seconds = float(Time::Delta());
  // A paused frame would divide by zero below.
  if (seconds <= 0 || !_beam || !_swing) return;
  const float before = std::exchange(_omega, AngularSpeed());
  Swing(seconds, (_omega - before) / seconds);
  Limit();
  Apply();
}

void EchoesBoomSway::Swing(float seconds, float acceleration) {
  constexpr float LongestStep = 0.02f, Gravity = 9.81f, Settled = 6;
  // A long frame is split to keep the integration stable: 0.05 s becomes 3 steps of about 0.017 s.
  const int steps = CeilToInt(seconds / LongestStep);
  const float step = seconds / float(steps);
  const Vec2 rest = Rest(), thrown{-_inertia * _radius * acceleration / _ropeLength, 0};
  for (int i = 0; i < steps; ++i) {
    const Vec2 back = (_angle - rest) * (Gravity / _ropeLength), braked = _velocity * (Settled / _settleSeconds);
    // The velocity changes before the angle uses it; the other order would feed energy into the
    // swing.
    _velocity += (thrown - back - braked) * step;
    _angle += _velocity * step;
  }
}

void EchoesBoomSway::Limit() {
  const float most = ToRadians(_maxDegrees);
  if (Length(_angle) <= most) return;
  const Vec2 way = Normalized(_angle);
  _angle = way * most;
  // Removes just the part of the velocity that points further out, so the load can swing back at
  // once.
  _velocity -= way * std::max(0.f, Dot(_velocity, way));
}

void EchoesBoomSway::Apply() const {
  if (!_beam || !_swing) return;
  const Vec2 wobble = _angle * _beamWobble;
  const Vec3 beam = Normalized(_outward + _forward * std::tan(wobble.X) - Vec3::Up * std::tan(wobble.Y));
  _beam->SetLocalRotation(Quat::FromTo(_outward, beam) * _beamRest);

  const Vec3 rope = Normalized(-Vec3::Up + _forward * std::tan(_angle.X) + _outward * std::tan(_angle.Y));
  const Quat hanging = Quat::FromTo(-Vec3::Up, rope) * _beamRest * _swingRest;
  // `hanging` is in the space of the beam's parent, so the beam's own rotation is taken out.
  // Otherwise the load would tilt with the beam.
  _swing->SetLocalRotation(Inverse(_beam->LocalRotation()) * hanging);
}

void EchoesBoomSway::Describe(Fields& f) {
  f("boom", _boom, Fill::Parent);
  f("beam", _beam);
  f("swing", _swing);
  f("ropeLength", _ropeLength);
  f("trailDegrees", _trailDegrees);
  f("outwardDegrees", _outwardDegrees);
  f("inertia", _inertia);
  f("settleSeconds", _settleSeconds);
  f("maxDegrees", _maxDegrees);
  f("beamWobble", _beamWobble);
}
