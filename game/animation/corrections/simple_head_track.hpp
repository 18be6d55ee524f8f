// Turns the head to a target, the less the further that lies behind the chest.
#pragma once
#include "engine/animation/animator.hpp"

class SimpleHeadTrack : public Component, public PoseHandler {
 public:
  bool IsEnabled = true;  // off, it lets go gently; without a target, at once
  Ref<Transform> Target;
  float HeightOffset = 0;
  float SoftCapFactor = 130;  // degrees to the side at which it has let go; 0: never
  float AdjustmentSpeed = 5;

  float ActiveWeight() const { return _activeWeight; }

  void OnAnimatorPose(Animator& animator) override;
  void Describe(Fields& f) override;

 private:
  float TargetWeight(const Animator& animator) const;

  float _activeWeight = 0;
};
