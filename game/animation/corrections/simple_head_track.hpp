// Turns the head towards a target. The further the target lies to the side or behind, the less the head follows.
#pragma once
#include "engine/animation/animator.hpp"

class SimpleHeadTrack : public Component, public PoseHandler {
 public:
  bool IsEnabled = true;  // if not, the head turns back gently; without a target, at once
  Ref<Transform> Target;
  float HeightOffset = 0;
  float SoftCapFactor = 130;  // degrees to the side beyond which the head doesn't turn; 0: no limit
  float AdjustmentSpeed = 5;

  float ActiveWeight() const { return _activeWeight; }

  void OnAnimatorPose(Animator& animator) override;
  void Describe(Fields& f) override;

 private:
  float TargetWeight(const Animator& animator) const;

  float _activeWeight = 0;
};
