// Keeps the upper body steady while a clip turns the hips too far: the spine turns back by as much as the hips deviate
// from their recorded rotation.
#pragma once
#include <optional>

#include "engine/animation/animator.hpp"
#include "engine/math/curve.hpp"

struct CorrectionFactors {  // degrees that are added to the deviation of the hips
  float TwistFactor = 0, TiltFactor = 0, BendFactor = 0;
  void Describe(Fields& f);
};

// The rotation that the hips should have during a clip. The time of the curves runs from 0 to 1.
class AnimationClipRecord : public Asset {
 public:
  Name AnimationClipName;
  Curve RotCurveX, RotCurveY, RotCurveZ, RotCurveW;

  Quat GetBuiltQuaternion(float time) const;  // not normalised
  void Describe(Fields& f) override;
};

struct AnimationClipHipRotation {
  Ptr<AnimationClipRecord> ClipRecord;
  float AdjustmentSpeed = 5;
  float CycleResetValue = -1;  // the speed is reset to this value near the end of each cycle; -1: it isn't
  bool OverrideCorrectionFactors = false;
  CorrectionFactors OverrideCorrectionFactorValues;
  void Describe(Fields& f);
};

class AnimatorHipCorrectionProfile : public Asset {
 public:
  std::vector<AnimationClipHipRotation> AnimationRecordData;
  ::CorrectionFactors CorrectionFactors;
  float DefaultAdjustmentSpeed = 1, SpeedRampFactor = 1;
  // In degrees. While the hips deviate more, the correction isn't updated, and every second pose goes without it.
  float FreezeLimit = 65;

  void Describe(Fields& f) override;
};

class AnimatorHipCorrection : public Component, public PoseHandler {
 public:
  void OnCreated() override;
  void OnAnimatorPose(Animator& animator) override;
  void Describe(Fields& f) override;

 private:
  void CheckForNewAnimation(const Animator& animator);
  std::optional<Quat> GetRotationalDifference(const Animator& animator);  // nullopt: more than FreezeLimit
  void AdjustSpeed();

  Ref<Transform> _hips;
  int _animatorClipLayer = 1;
  Ptr<AnimatorHipCorrectionProfile> _profile;
  bool _useNextAnimationInTransitions = true;
  float _dampening = 1;

  Name _lastAniClip;
  const AnimationClipHipRotation* _entry = nullptr;  // the profile's entry for that clip, or null
  float _currentSpeed = 10;
  bool _freezeValues = false;  // the next pose keeps the correction that was reached
  Quat _rotDifference;
  std::optional<Quat> _lastCalcRot;
};
