/*
 * Eases a weight towards the one that the target's direction allows, and passes it to the
 * animator's look-at on each pose.
 */
#include "game/animation/corrections/simple_head_track.hpp"

#include "engine/animation/bone_bending.hpp"

REGISTER_TYPE(SimpleHeadTrack);

void SimpleHeadTrack::OnAnimatorPose(Animator& animator) {
  _activeWeight = Target ? Lerp(_activeWeight, TargetWeight(animator), AdjustmentSpeed * float(Time::Delta())) : 0;
  animator.SetLookAt(Target ? Target->Position() + Vec3::Up * HeightOffset : Vec3::Zero, _activeWeight);
}

// Needs a target, which OnAnimatorPose checks before the call.
float SimpleHeadTrack::TargetWeight(const Animator& animator) const {
  if (!IsEnabled) return 0;
  const Ref<Transform> chest = BoneOf(animator, HumanBone::UpperChest), head = BoneOf(animator, HumanBone::Head);
  if (SoftCapFactor == 0 || !chest || !head) return 1;
  // Falls in a straight line with the angle: at a cap of 130, 65 degrees give 0.5, and 130 or more
  // give 0.
  return Clamp01(1 - Angle(Flat(chest->Forward()), Flat(Target->Position() - head->Position())) / SoftCapFactor);
}

void SimpleHeadTrack::Describe(Fields& f) {
  f("isEnabled", IsEnabled);
  f("target", Target);
  f("heightOffset", HeightOffset);
  f("softCapFactor", SoftCapFactor);
  f("adjustmentSpeed", AdjustmentSpeed);
}
