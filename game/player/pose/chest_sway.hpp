// Makes the chest swing after the motion of the animation, like a weight on a loose spring, and exaggerates it.
#pragma once
#include "engine/data/fields.hpp"
#include "engine/math/quaternion.hpp"

class ChestSway {
 public:
  // Returns the rotation to add to the animated chest. Rotations are relative to the body; the lean is in degrees.
  Quat GetSwayOffset(Quat chest, bool isSwaying, float leanTarget, float seconds);
  void Describe(Fields& f);

 private:
  static constexpr float MaxSwayStep = 1.f / 120;
  Quat LeadOf(Quat chest, float seconds);
  void SimulateSway(Quat target, float seconds);

  float _swayFrequency = 3, _swayDampingRatio = 0.35f, _swayStrength = 1, _swayMaxAngle = 40;
  float _swayFadeInDuration = 0.1f, _swayFadeOutDuration = 0.4f;
  float _amplifyLead = 0.12f, _amplifyMaxAngle = 35, _motionSmoothTime = 0.05f, _leanSmoothTime = 0.08f;

  float _swayWeight = 0, _lean = 0, _leanVelocity = 0;
  Quat _swayRotation, _previousChestRotation;
  Vec3 _swayAngularVelocity, _chestMotion;  // radians a second
};
