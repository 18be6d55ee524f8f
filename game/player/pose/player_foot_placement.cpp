/*
 * Every frame with a positive time step, a sphere is swept down under each foot, and the smoothed
 * height and slope it finds become that leg's offset and tilt. The hips then move by the lower of
 * the two offsets, and each leg is solved back to a foot target worked out before the hips moved.
 * One weight scales all of this and fades to zero while he is dead, airborne, lying or in a
 * flagged state, so the animation takes over gradually.
 */
#include "game/player/pose/player_foot_placement.hpp"

#include "engine/animation/bone_bending.hpp"
#include "engine/math/damping.hpp"
#include "engine/physics/character_controller.hpp"
#include "engine/physics/physics.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/player/pose/player_lying_on_slope.hpp"

REGISTER_TYPE(PlayerFootPlacement);

namespace {
// The floor of 0.001 keeps a smoothing time of zero from dividing by zero; 0.05 gives a rate of 20
// a second.
float SmoothingShare(float smoothTime, float seconds) { return DampedShare(1 / std::max(smoothTime, 0.001f), seconds); }
}  // namespace

void PlayerFootPlacement::OnCreated() {
  using enum HumanBone;
  auto bone = [&animator = *Find<Animator>()](HumanBone which) { return BoneOf(animator, which); };
  _hips = bone(Hips);
  _leftLeg = {bone(LeftUpperLeg), bone(LeftLowerLeg), bone(LeftFoot), bone(LeftToes)};
  _rightLeg = {bone(RightUpperLeg), bone(RightLowerLeg), bone(RightFoot), bone(RightToes)};
}

// False doesn't release the feet at once: it turns the target of the weight to zero, and the pose
// fades out over _fadeDuration. Time in the air up to _airGrace still counts as standing, so small
// bumps don't start a fade.
bool PlayerFootPlacement::IsActive() const {
  if (!_player->Health()->IsAlive() || !_player->Mover().Mover().Enabled() || _airTime > _airGrace) return false;
  if (_lyingOnSlope && _lyingOnSlope->IsLying()) return false;
  return std::ranges::none_of(_offWhile, [&](Name flag) { return _player->Animator()->Is(flag); });
}

void PlayerFootPlacement::OnAnimatorPose(Animator&) {
  const float seconds = float(Time::Delta());
  if (seconds <= 0 || !_hips || !_leftLeg.IsValid() || !_rightLeg.IsValid()) return;
  // This comes before IsActive, which reads the air time.
  _airTime = _player->Mover().LastGrounded() ? 0 : _airTime + seconds;
  _weight = MoveTowards(_weight, IsActive() ? 1 : 0, seconds / _fadeDuration);
  // Once faded out, the old offsets are dropped, so that the next fade-in starts level and not
  // from ground he has left.
  if (_weight <= 0) {
    _leftLeg.Reset();
    _rightLeg.Reset();
    _hipsOffset = 0;
    return;
  }

  Measure(_leftLeg, seconds);
  Measure(_rightLeg, seconds);
  // With offsets of 0.2 and -0.1 the hips head for -0.1, which leaves the lower leg its animated
  // bend and folds the other by 0.3.
  const float lowest = std::min(_leftLeg.Offset, _rightLeg.Offset);
  _hipsOffset = Lerp(_hipsOffset, lowest, SmoothingShare(_hipsSmoothTime, seconds));

  const Vec3 lift = Vec3::Up * _weight;
  // Both targets are read before the hips move. The feet hang below the hips, so reading them
  // later would count the hips' shift as well.
  const Vec3 leftTarget = _leftLeg.Foot->Position() + lift * _leftLeg.Offset;
  const Vec3 rightTarget = _rightLeg.Foot->Position() + lift * _rightLeg.Offset;
  _hips->SetPosition(_hips->Position() + lift * _hipsOffset);
  Place(_leftLeg, leftTarget);
  Place(_rightLeg, rightTarget);
}

// Returns the highest surface, above or below the foot, that his controller would collide with.
std::optional<CastHit> PlayerFootPlacement::TryGetGround(Vec3 foot) const {
  const CharacterController& controller = _player->Mover().Mover();
  const LayerMask ground =
      (Layers::Colliding(controller.Object().Layer()) | controller.IncludeLayers()) & ~controller.ExcludeLayers();
  // The sweep starts at a height measured from the hero and not from the foot, so a foot that the
  // animation lifts still finds the same ground.
  const Vec3 from{foot.X, Tf().Position().Y + _rayHeight, foot.Z};
  std::array<CastHit, 8> hits;
  const int count = Physics::SweepAll(Shape::Sphere(_footRadius), from, -Vec3::Up, _rayHeight + _rayDepth,
                                      std::span<CastHit>(hits), ground, Triggers::Ignore);
  std::optional<CastHit> nearest;
  for (const CastHit& hit : std::span(hits).first(size_t(count))) {
    // A distance of zero means the sphere already overlapped the collider at its start, which
    // gives no usable surface. His own colliders are passed over too.
    if (hit.Distance <= 0 || hit.Collider->Tf().IsUnder(Tf())) continue;
    if (!nearest || hit.Distance < nearest->Distance) nearest = hit;
  }
  return nearest;
}

void PlayerFootPlacement::Measure(Leg& leg, float seconds) const {
  // These stay as they are when no ground is found, and the leg then eases back to its animated
  // height.
  float offset = 0;
  Quat tilt;
  if (const auto ground = TryGetGround(leg.Foot->Position())) {
    // The sphere's centre stops one radius above the surface. With a ray height of 0.6 and a
    // radius of 0.05, a hit at 0.35 means ground 0.2 above his position. The skin width is added
    // because the controller hovers by about that much, which would otherwise read as a small
    // drop.
    const float height = _rayHeight - ground->Distance - _footRadius;
    offset = std::clamp(height + _player->Mover().Mover().SkinWidth(), -_maxStepDown, _maxStepUp);
    tilt = TiltTowards(ground->Normal, _maxFootAngle);
  }
  const float share = SmoothingShare(_footSmoothTime, seconds);
  leg.Offset = Lerp(leg.Offset, offset, share);
  leg.Tilt = Slerp(leg.Tilt, tilt, share);
}

void PlayerFootPlacement::Place(const Leg& leg, Vec3 target) const {
  constexpr float LeastBend = 0.001f, KneeTowardsToes = 0.02f;
  // Solving the leg turns the foot along with its parents, so its animated rotation is kept here
  // and put back below with the tilt applied in world space.
  const Quat footRotation = leg.Foot->Rotation();
  // The hips have already carried the foot by their own offset, so the leg needs bending just for
  // the difference between the two.
  if (_weight * std::abs(leg.Offset - _hipsOffset) > LeastBend) {
    const Vec3 toes = leg.Toes ? Normalized(leg.Toes->Position() - leg.Foot->Position()) : Tf().Forward();
    SolveTwoBoneIk(*leg.Upper, *leg.Lower, *leg.Foot, target, {toes * KneeTowardsToes, Tf().Forward()});
  }
  leg.Foot->SetRotation(Slerp(Quat::Identity, leg.Tilt, _weight) * footRotation);
}

void PlayerFootPlacement::Describe(Fields& f) {
  f("player", _player, Fill::Self);
  f("lyingOnSlope", _lyingOnSlope);
  f("offWhile", _offWhile);
  f("rayHeight", _rayHeight);
  f("rayDepth", _rayDepth);
  f("footRadius", _footRadius);
  f("maxStepUp", _maxStepUp);
  f("maxStepDown", _maxStepDown);
  f("maxFootAngle", _maxFootAngle);
  f("footSmoothTime", _footSmoothTime);
  f("hipsSmoothTime", _hipsSmoothTime);
  f("fadeDuration", _fadeDuration);
  f("airGrace", _airGrace);
}
