/*
 * On each pose, looks up the profile's entry for the clip that plays, measures how far the hips
 * are from the rotation recorded for it, and sets the spine to the inverse of that deviation. The
 * deviation is smoothed over the poses at a speed which itself ramps up. If the hips are too far
 * off, one pose passes without correction and the next repeats the last one.
 */
#include "game/animation/corrections/animator_hip_correction.hpp"

#include "engine/animation/bone_bending.hpp"

REGISTER_TYPE(AnimationClipRecord);
REGISTER_TYPE(AnimatorHipCorrectionProfile);
REGISTER_TYPE(AnimatorHipCorrection);

Quat AnimationClipRecord::GetBuiltQuaternion(float time) const {
  return {RotCurveX(time), RotCurveY(time), RotCurveZ(time), RotCurveW(time)};
}

void AnimatorHipCorrection::OnCreated() {
  if (_profile) _currentSpeed = _profile->DefaultAdjustmentSpeed;
}

void AnimatorHipCorrection::OnAnimatorPose(Animator& animator) {
  const Ref<Transform> spine = BoneOf(animator, HumanBone::Spine);
  if (!_profile || !spine) return;
  CheckForNewAnimation(animator);
  if (std::exchange(_freezeValues, false)) {
    // From 0, AdjustSpeed yields just the first step of the ramp: a wanted speed of 5, a ramp
    // factor of 1 and a frame of 0.02 s give 0.1.
    _currentSpeed = 0;
    AdjustSpeed();
  } else {
    // The spine's rotation is replaced below, not added to. Without an entry the target is
    // therefore the inverse of the animated rotation, so that the spine eases back to its
    // animation.
    const auto target = _entry ? GetRotationalDifference(animator) : Inverse(spine->LocalRotation());
    _freezeValues = !target;
    if (!target) return;
    AdjustSpeed();
    _rotDifference = Slerp(_rotDifference, *target, _currentSpeed * float(Time::Delta()));
  }
  spine->SetLocalRotation(Inverse(_rotDifference));
}

void AnimatorHipCorrection::CheckForNewAnimation(const Animator& animator) {
  const bool followsNext = _useNextAnimationInTransitions && animator.InTransition(_animatorClipLayer);
  const auto clips = followsNext ? animator.NextClips(_animatorClipLayer) : animator.CurrentClips(_animatorClipLayer);
  const Name clip = clips.front().Clip->Id;
  if (clip == _lastAniClip) return;
  if (!_lastAniClip) _currentSpeed = 0;  // the first correction fades in
  _lastAniClip = clip;

  const auto& entries = _profile->AnimationRecordData;
  const auto entry = std::ranges::find_if(
      entries, [&](const auto& one) { return one.ClipRecord && one.ClipRecord->AnimationClipName == clip; });
  // Points into the profile's vector, and is looked up again only when the clip changes, so the
  // vector must not be resized meanwhile.
  _entry = entry == entries.end() ? nullptr : &*entry;
}

std::optional<Quat> AnimatorHipCorrection::GetRotationalDifference(const Animator& animator) {
  constexpr float EndOfCycle = 0.95f;
  // The normalised time also counts the cycles: 2.25 is a quarter of the third one.
  const float time = Repeat(animator.Current(_animatorClipLayer).NormalizedTime, 1);
  Quat recorded = Normalized(_entry->ClipRecord->GetBuiltQuaternion(time));
  const bool hasLast = _lastCalcRot && _lastCalcRot->W <= 0.999999f;
  // Outside a transition the recorded rotation is approached in steps, from the one used last. In
  // a transition, or if the last one was almost the identity, it is taken at once.
  if (hasLast && !animator.InTransition(_animatorClipLayer))
    recorded = Slerp(*_lastCalcRot, recorded, _dampening * float(Time::Delta()));
  _lastCalcRot = recorded;
  // Repeats in each pose of the last twentieth of a cycle, so the speed starts to climb from this
  // value only when the cycle has wrapped.
  if (time > EndOfCycle && _entry->CycleResetValue != -1) _currentSpeed = _entry->CycleResetValue;

  const Quat hips = _hips->LocalRotation();
  if (Angle(recorded, hips) > _profile->FreezeLimit) return std::nullopt;
  const CorrectionFactors& added =
      _entry->OverrideCorrectionFactors ? _entry->OverrideCorrectionFactorValues : _profile->CorrectionFactors;
  // If the hips are as recorded, the product is the identity and only the added degrees remain.
  return Quat::Euler((hips * Inverse(recorded)).ToEuler() +
                     Vec3{added.BendFactor, added.TwistFactor, added.TiltFactor});
}

// The speed rises gradually, and falls at once.
void AnimatorHipCorrection::AdjustSpeed() {
  const float wanted = _entry ? _entry->AdjustmentSpeed : _profile->DefaultAdjustmentSpeed;
  // From 5 down to 1, the interpolated value lies above 1, so min picks 1. From 1 up to 5, with a
  // factor of 1 and 0.1 s, it is 1.4.
  _currentSpeed = std::min(wanted, Lerp(_currentSpeed, wanted, _profile->SpeedRampFactor * float(Time::Delta())));
}

void CorrectionFactors::Describe(Fields& f) {
  f("twistFactor", TwistFactor);
  f("tiltFactor", TiltFactor);
  f("bendFactor", BendFactor);
}

void AnimationClipRecord::Describe(Fields& f) {
  f("animationClipName", AnimationClipName);
  f("rotCurveX", RotCurveX);
  f("rotCurveY", RotCurveY);
  f("rotCurveZ", RotCurveZ);
  f("rotCurveW", RotCurveW);
}

void AnimationClipHipRotation::Describe(Fields& f) {
  f("clipRecord", ClipRecord);
  f("adjustmentSpeed", AdjustmentSpeed);
  f("cycleResetValue", CycleResetValue);
  f("overrideCorrectionFactors", OverrideCorrectionFactors);
  f("overrideCorrectionFactorValues", OverrideCorrectionFactorValues);
}

void AnimatorHipCorrectionProfile::Describe(Fields& f) {
  f("animationRecordData", AnimationRecordData);
  f("correctionFactors", CorrectionFactors);
  f("defaultAdjustmentSpeed", DefaultAdjustmentSpeed);
  f("speedRampFactor", SpeedRampFactor);
  f("freezeLimit", FreezeLimit);
}

void AnimatorHipCorrection::Describe(Fields& f) {
  f("hips", _hips, Fill::Required);
  f("animatorClipLayer", _animatorClipLayer);
  f("profile", _profile);
  f("useNextAnimationInTransitions", _useNextAnimationInTransitions);
  f("dampening", _dampening);
}
