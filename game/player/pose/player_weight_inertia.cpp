/*
 * Each frame his position is smoothed into a velocity and then an acceleration, whose horizontal
 * part becomes a lean in degrees. OnStep adds a nod that decays by itself. BendSpine shares both
 * among the spine bones by weight, after ReturnBones has undone the shifts of the frame before.
 * The gear tier scales lean and nod, and attacks fade the lean out.
 */
#include "game/player/pose/player_weight_inertia.hpp"

#include "engine/animation/bone_bending.hpp"
#include "engine/math/damping.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"

REGISTER_TYPE(PlayerWeightInertia);

namespace {
// Both limits are for degrees, the second one squared: leans below about 0.03 degrees are ignored.
constexpr float LeastNod = 0.01f, LeastLeanSquared = 0.001f;
constexpr float TeleportDistance = 10;
constexpr int HeaviestTier = 2;
}  // namespace

void PlayerWeightInertia::OnCreated() {
  _smoothedPosition = Tf().Position();
  // These are used when the first three bones have no weights at all. They add up to one, so a
  // lean of 10 turns the bones by 2, 3 and 5 degrees, and the topmost, carried by the others, by
  // all 10.
  constexpr float UsualWeights[]{0.2f, 0.3f, 0.5f};
  auto hasNoWeight = [](const SpineBone& one) { return one.Weight == 0; };
  if (_spineBones.size() >= 3 && std::ranges::all_of(std::span(_spineBones).first(3), hasNoWeight))
    for (size_t i = 0; i < 3; ++i) _spineBones[i].Weight = UsualWeights[i];
  // An empty bone still gets an entry, because ReturnBones matches the two lists by index.
  for (const auto& [bone, weight] : _spineBones) _restingPositions.push_back(bone ? bone->LocalPosition() : Vec3{});
}

const PlayerWeightInertia::GearTier& PlayerWeightInertia::Tier() const {
  const bool isForced = _player->Mover().HeavyInertiaActivator.IsActive();
  return _gearTiers.at(size_t(isForced ? HeaviestTier : _player->Stats().GearMassTier()));
}

void PlayerWeightInertia::OnStep() {
  if (FinalStepImpactMultiplier() <= LeastNod) return;
  const float nod = FinalStepImpactMultiplier() * _stepImpactAngle;
  // Quick steps add up to at most two nods: at 5 degrees each, the angle goes to 5, then 10, and
  // stays at 10.
  _currentStepImpactAngle = std::min(_currentStepImpactAngle + nod, 2 * nod);
}

void PlayerWeightInertia::OnAnimatorPose(Animator&) {
  const float seconds = float(Time::Delta());
  if (seconds <= 0) return;
  ReturnBones();
  CalmDuringAttacks(seconds);
  // At 60 frames a second, a recovery speed of 5 takes off a twelfth of the nod per frame.
  _currentStepImpactAngle = Lerp(_currentStepImpactAngle, 0, seconds * Tier().StepImpactRecoverySpeed);
  FollowAcceleration(seconds);  // even at zero influence, or a whole attack's motion would follow as one jerk
  if (FinalInertiaMultiplier() > 0 || _currentStepImpactAngle > LeastNod) BendSpine();
}

// A lunge must not bend the blow away from its aim.
void PlayerWeightInertia::CalmDuringAttacks(float seconds) {
  // Per second: the lean is gone within 0.2 seconds of a blow's start, and takes a full second to
  // return.
  constexpr float CalmingRate = 5, ReturningRate = 1;
  const bool strikes = _player->Animator()->Is("attack") && !_player->Attacker().AllowBlendToRun();
  const float scale = MoveTowards(_attackingScale, strikes ? 0 : 1, (strikes ? CalmingRate : ReturningRate) * seconds);
  if (std::exchange(_attackingScale, scale) != scale) TotalInfluenceScaler.Set("attacking-inertia-scaler", scale);
}

void PlayerWeightInertia::FollowAcceleration(float seconds) {
  const Vec3 position = Tf().Position();
  // A jump this far is no movement of his own. Without the reset, the smoothed position would race
  // after him and show up as a huge acceleration. The current lean is left to ease out.
  if (Distance(position, _smoothedPosition) > TeleportDistance) {
    _smoothedPosition = position;
    _smoothedVelocity = _smoothedWorldAcceleration = _accSmoothRef = {};
  }
  const Vec3 velocityBefore = _smoothedVelocity;
  _smoothedPosition = SmoothDamp(_smoothedPosition, position, _smoothedVelocity, _velocitySmoothTime, seconds);
  // SmoothDamp has just updated the velocity in place, so its change over the frame gives the
  // acceleration.
  _smoothedWorldAcceleration = SmoothDamp(_smoothedWorldAcceleration, (_smoothedVelocity - velocityBefore) / seconds,
                                          _accSmoothRef, _accelerationSmoothTime, seconds);
  _normalizedInertiaLoad = Clamp01(Length(_smoothedWorldAcceleration) / std::max(_maxExpectedAcceleration, 0.01f));

  // The load multiplies an acceleration it was derived from, so the lean grows with the square:
  // with a maximum of 40 and a multiplier of 1, a horizontal 20 gives 10 degrees, while 40 gives
  // 40 and is cut to _maxLeanAngle.
  Vec3 target = Flat(_smoothedWorldAcceleration) * (_normalizedInertiaLoad * FinalInertiaMultiplier());
  if (Length(target) > _maxLeanAngle) target = Normalized(target) * _maxLeanAngle;
  // The inverse of the rate is the smoothing time: by default 0.1 seconds into a deeper lean and
  // 0.2 out of it.
  const float rate = Length(target) > Length(_currentLean) ? _responsiveness : _recoverySpeed;
  _currentLean = SmoothDamp(_currentLean, target, _leanVelocityRef, 1 / rate, seconds);
}

// Each bone turns about the one below it, and the lowest about his feet.
void PlayerWeightInertia::BendSpine() {
  const float lean = LengthSquared(_currentLean) < LeastLeanSquared ? 0 : Length(_currentLean);
  const float nod = _currentStepImpactAngle > LeastNod ? _currentStepImpactAngle : 0;
  if (lean == 0 && nod == 0) return;
  // Turning about this axis tips his upper body towards the acceleration.
  const Vec3 leanAxis = lean > 0 ? Cross(Vec3::Up, _currentLean / lean) : Vec3::Right, right = Tf().Right();
  Vec3 pivot = Tf().Position();
  for (const auto& [bone, weight] : _spineBones) {
    if (!bone) continue;
    RotateBoneAround(*bone, pivot, Quat::AngleAxis(nod * weight, right) * Quat::AngleAxis(lean * weight, leanAxis));
    // Read after the turn, so the next bone pivots about the place this one has moved to.
    pivot = bone->Position();
  }
}

// An animation sets the rotations of these bones in every frame, but not their positions, so shifts would add up.
void PlayerWeightInertia::ReturnBones() {
  for (size_t i = 0; i < _restingPositions.size(); ++i)
    if (const auto bone = _spineBones[i].Bone) bone->SetLocalPosition(_restingPositions[i]);
}

void PlayerWeightInertia::GearTier::Describe(Fields& f) {
  f("inertia", Inertia);
  f("stepImpact", StepImpact);
  f("stepImpactRecoverySpeed", StepImpactRecoverySpeed);
}

void PlayerWeightInertia::Describe(Fields& f) {
  f("player", _player, Fill::Self);
  f("spineBones", _spineBones);
  f("gearTiers", _gearTiers);
  f("maxLeanAngle", _maxLeanAngle);
  f("responsiveness", _responsiveness);
  f("recoverySpeed", _recoverySpeed);
  f("velocitySmoothTime", _velocitySmoothTime);
  f("accelerationSmoothTime", _accelerationSmoothTime);
  f("maxExpectedAcceleration", _maxExpectedAcceleration);
  f("stepImpactAngle", _stepImpactAngle);
}

void PlayerWeightInertia::Validate(Checker& check) const {
  // Tier() looks up the heaviest tier by index whenever heavy inertia is forced.
  check.Expect(_gearTiers.size() > HeaviestTier, "needs three gear tiers: light, middle and heavy");
}
