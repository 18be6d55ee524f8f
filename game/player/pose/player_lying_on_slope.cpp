/*
 * While a lying state plays, rays find the ground under his head, feet and both sides of his hips,
 * and a plane through those points gives a tilt and a height offset. The smoothed fit is applied
 * to the hips, which carry the rest of the body. Its strength is the state's fade multiplied by
 * how far the animated body leans from upright, so he straightens as he gets up.
 */
#include "game/player/pose/player_lying_on_slope.hpp"

#include "engine/animation/bone_bending.hpp"
#include "engine/math/damping.hpp"
#include "engine/physics/physics.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/player/player.hpp"

REGISTER_TYPE(PlayerLyingOnSlope);

void PlayerLyingOnSlope::OnCreated() {
  const Animator& animator = *Find<Animator>();
  _hips = BoneOf(animator, HumanBone::Hips);
  _head = BoneOf(animator, HumanBone::Head);
  _leftFoot = BoneOf(animator, HumanBone::LeftFoot);
  _rightFoot = BoneOf(animator, HumanBone::RightFoot);
}

bool PlayerLyingOnSlope::IsInLyingState(const Animator& animator) const {
  // Looking at the next state as well starts the correction with the blend into lying, and the
  // current one holds it until the blend out is over.
  return Contains(_lyingStates, animator.Current(0).ShortName) || Contains(_lyingStates, animator.Next(0).ShortName);
}

void PlayerLyingOnSlope::OnAnimatorPose(Animator& animator) {
  const float seconds = float(Time::Delta());
  if (seconds <= 0 || !_hips || !_head || !_leftFoot || !_rightFoot) return;
  const bool lies = _player->Health()->IsAlive() && IsInLyingState(animator);
  _stateWeight = MoveTowards(_stateWeight, lies ? 1 : 0, seconds / _stateFadeDuration);
  if (_stateWeight <= 0) {
    _fit = {};
    return;
  }

  const Vec3 feet = (_leftFoot->Position() + _rightFoot->Position()) / 2, body = _head->Position() - feet;
  // Where no plane can be fitted, the wanted fit is empty, so the old correction eases away and
  // doesn't freeze.
  const Fit wanted = TryFitGround(feet, body).value_or(Fit{});
  const float share = DampedShare(1 / _smoothTime, seconds);
  _fit = {Slerp(_fit.Tilt, wanted.Tilt, share), Lerp(_fit.HeightOffset, wanted.HeightOffset, share)};

  // With limits of 30 and 70 degrees, a body at 50 gets half of the state's weight. IsLying looks
  // at the state's weight alone, so it can be true while this one is zero.
  const float weight = _stateWeight * InverseLerp(_lyingBodyAngle.X, _lyingBodyAngle.Y, Angle(body, Vec3::Up));
  if (weight <= 0) return;
  // He turns about his own position, the point for which the height offset was worked out. Lifting
  // after the turn keeps the lift vertical.
  RotateBoneAround(*_hips, Tf().Position(), Slerp(Quat::Identity, _fit.Tilt, weight));
  _hips->SetPosition(_hips->Position() + Vec3::Up * (weight * _fit.HeightOffset));
}

std::optional<Vec3> PlayerLyingOnSlope::TryGetGround(Vec3 point) const {
  const Vec3 from{point.X, Tf().Position().Y + _rayHeight, point.Z};
  const auto hit = Physics::Ray(from, -Vec3::Up, _rayHeight + _rayDepth, _groundLayers, Triggers::Ignore);
  return hit ? std::optional(hit->Point) : std::nullopt;
}

// Fits a plane to the ground under his head, his feet and both sides of his hips.
std::optional<PlayerLyingOnSlope::Fit> PlayerLyingOnSlope::TryFitGround(Vec3 feet, Vec3 body) const {
  const Vec3 origin = Tf().Position();
  // A body less than 0.1 long on the flat has no clear heading to take a sideways direction from.
  // The ground under him is required, as the other points are measured against it.
  const auto ground = LengthSquared(Flat(body)) < 0.01f ? std::nullopt : TryGetGround(origin);
  if (!ground) return std::nullopt;

  // A point with no ground below, such as a head over a ledge, borrows the height of the ground
  // under him.
  auto groundAt = [&](Vec3 point) { return TryGetGround(point).value_or(Vec3{point.X, ground->Y, point.Z}); };
  const Vec3 side = Normalized(Cross(Vec3::Up, Flat(body))) * _sideOffset;
  const Vec3 atHead = groundAt(feet + body), atFeet = groundAt(feet);
  const Vec3 atLeft = groundAt(_hips->Position() - side), atRight = groundAt(_hips->Position() + side);
  const Vec3 across = Cross(atHead - atFeet, atRight - atLeft);
  // Lines that are too short or nearly parallel don't define a plane.
  if (LengthSquared(across) < 1e-4f) return std::nullopt;

  // The cross product may point down, so its sign turns it upwards. The normal below comes from
  // the limited tilt, so the height suits the tilt that is really applied.
  const Quat tilt = TiltTowards(across * Sign(across.Y), _maxSlopeAngle);
  const Vec3 normal = tilt * Vec3::Up, middle = (atHead + atFeet + atLeft + atRight) / 4;
  // This is the plane's height at his position. If the ground rises 0.5 per metre and he is 0.2
  // uphill of the middle, the result is 0.1 above it.
  const float height = middle.Y - Dot(Flat(origin - middle), normal) / normal.Y;
  return Fit{tilt, std::clamp(height - ground->Y, -_maxHeightOffset, _maxHeightOffset)};
}

void PlayerLyingOnSlope::Describe(Fields& f) {
  f("player", _player, Fill::Self);
  f("lyingStates", _lyingStates);
  f("groundLayers", _groundLayers);
  f("rayHeight", _rayHeight);
  f("rayDepth", _rayDepth);
  f("sideOffset", _sideOffset);
  f("lyingBodyAngle", _lyingBodyAngle);
  f("maxSlopeAngle", _maxSlopeAngle);
  f("maxHeightOffset", _maxHeightOffset);
  f("smoothTime", _smoothTime);
  f("stateFadeDuration", _stateFadeDuration);
}
