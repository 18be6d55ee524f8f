// How a thrown axe falls and comes to lie, once nothing holds it.
#include "engine/physics/physics.hpp"
#include "game/combat/projectiles/extensions/proj_ex_stuckable.hpp"
#include "game/mechanics/powers/amazons/thrown_axe.hpp"

// Mirrors the velocity at the surface and damps it: (0, -10, 4) on level ground with a scale of
// 0.3 becomes (0, 3, 1.2). BounceHop is the least upward speed. Without a usable normal, the axe
// comes back the way it came.
void ThrownAxe::Bounce(const Impact& impact) {
  constexpr float NoNormalSquared = 1e-6f;
  const Vec3 hit = impact.Hit.Normal, in = impact.Velocity;
  const Vec3 normal = LengthSquared(hit) > NoNormalSquared ? Normalized(hit) : -Normalized(in);
  Vec3 out = (in - normal * (2 * Dot(in, normal))) * _power->BounceSpeedScale;
  out.Y = std::max(out.Y, _power->BounceHop);
  StartFall(out, _projectile->AngularVelocity * _power->BounceSpinScale);
  if (_stuckable && !impact.Hit.HitHealth) _stuckable->PlayRepel(impact.Hit.Point);
}

void ThrownAxe::StartFall(Vec3 velocity, Vec3 spin) {
  _fallVelocity = velocity;
  _fallSpin = spin;
  _state = State::Falling;
}

void ThrownAxe::OnFrame() {
  if (_state == State::Falling) Fall(float(Time::Delta()));
}

void ThrownAxe::Fall(float seconds) {
  constexpr float Standing = 1e-6f;
  _fallTime += seconds;
  _fallVelocity += Physics::Gravity() * seconds;
  const Vec3 step = _fallVelocity * seconds;
  const float length = Length(step);
  // The ray reaches half the axe's thickness beyond the step, so the axe is stopped before its
  // flat side would enter the ground.
  const float restHeight = _shape.Thickness() / 2;
  const auto met = length > Standing
                       ? Physics::Ray(Center(), step / length, length + restHeight, _ground, Triggers::Ignore)
                       : std::nullopt;
  // A normal.Y of 0.6 is a slope of about 53 degrees; anything steeper makes the axe slide.
  if (met && met->Normal.Y >= GroundSlope) {
    Lie(*met);
  } else if (met) {
    Slide(*met, seconds);
  } else {
    // Turns the axe about its centre of mass: the origin is carried round the centre, while the
    // centre itself follows the step.
    const Vec3 centre = Center() + step;
    const Quat turn = Quat::AngleAxis(ToDegrees(Length(_fallSpin)) * seconds, Normalized(_fallSpin));
    Tf().SetPose(centre + turn * (Tf().Position() + step - centre), Normalized(turn * Tf().Rotation()));
  }
}

// Friction takes its share of the speed along the slope, 4% in a frame of 0.02 s. The axe lies
// down when it is slow or has fallen for too long, which ends a slide that would never settle.
void ThrownAxe::Slide(const CastHit& slope, float seconds) {
  MoveBy(slope.Point + slope.Normal * (_shape.Thickness() / 2) - Center());
  const Vec3 along = ProjectOnPlane(_fallVelocity, slope.Normal) * std::max(1 - SlideFriction * seconds, 0.f);
  if (Length(along) < RestSpeed || _fallTime >= MaxFallTime)
    Lie(slope);
  else
    _fallVelocity = along - slope.Normal * (_power->BounceSpeedScale * Dot(slope.Normal, _fallVelocity));
}

// Lays down whichever flat side needs the smaller turn. The move comes after the rotation, because
// turning about the origin shifts the centre.
void ThrownAxe::Lie(const CastHit& ground) {
  _state = State::Lying;
  const Vec3 side = _shape.FlatSide(), up = Dot(side, ground.Normal) < 0 ? -side : side;
  Tf().SetRotation(Quat::FromTo(up, ground.Normal) * Tf().Rotation());
  MoveBy(ground.Point + ground.Normal * (_shape.Thickness() / 2) - Center());
}
