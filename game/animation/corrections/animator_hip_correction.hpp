// Keeps the upper body steady while a clip makes the hips wander: the spine turns back by as much as they stray.
#pragma once
#include <optional>

#include "engine/animation/animator.hpp"
#include "engine/math/curve.hpp"

struct CorrectionFactors {  // degrees that are added to the difference
  float TwistFactor = 0, TiltFactor = 0, BendFactor = 0;
  void Describe(Fields& f);
};

// How the hips ought to be turned in the course of a clip, from 0 to 1.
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
  float CycleResetValue = -1;  // the speed from which it starts again near the end of each cycle; -1: it doesn't
  bool OverrideCorrectionFactors = false;
  CorrectionFactors OverrideCorrectionFactorValues;
  void Describe(Fields& f);
};

class AnimatorHipCorrectionProfile : public Asset {
 public:
  std::vector<AnimationClipHipRotation> AnimationRecordData;
  ::CorrectionFactors CorrectionFactors;
  float DefaultAdjustmentSpeed = 1, SpeedRampFactor = 1;
  float FreezeLimit = 65;  // degrees; hips that stray further aren't followed

  void Describe(Fields& f) override;
};

class AnimatorHipCorrection : public Component, public PoseHandler {
 public:
  void OnCreated() override;
  void OnAnimatorPose(Animator& animator) override;
  void Describe(Fields& f) override;

 private:
  void CheckForNewAnimation(const Animator& animator);
  std::optional<Quat> GetRotationalDifference(const Animator& animator);  // none: the hips have strayed too far
  void AdjustSpeed();

  Ref<Transform> _hips;
  int _animatorClipLayer = 1;
  Ptr<AnimatorHipCorrectionProfile> _profile;
  bool _useNextAnimationInTransitions = true;
  float _dampening = 1;

  Name _lastAniClip;
  const AnimationClipHipRotation* _entry = nullptr;  // of that clip, if the profile has one
  float _currentSpeed = 10;
  bool _freezeValues = false;  // the next pass only holds what was reached
  Quat _rotDifference;
  std::optional<Quat> _lastCalcRot;
};
