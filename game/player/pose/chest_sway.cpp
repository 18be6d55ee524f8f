/*
 * Simulates a damped spring that chases the animated chest, aimed ahead of its motion, and returns
 * the difference from the animation as a rotation. GetSwayOffset must run once a frame with a
 * positive time step, because it keeps the previous chest rotation and divides by the step.
 */
#include "game/player/pose/chest_sway.hpp"

#include "engine/animation/bone_bending.hpp"
#include "engine/math/damping.hpp"

Quat ChestSway::GetSwayOffset(Quat chest, bool isSwaying, float leanTarget, float seconds) {
  const float fadeDuration = isSwaying ? _swayFadeInDuration : _swayFadeOutDuration;
  _swayWeight = MoveTowards(_swayWeight, isSwaying ? 1 : 0, seconds / std::max(fadeDuration, 0.001f));
  if (_swayWeight <= 0) {
    // While faded out, the spring rests on the chest, so the next sway starts without a jump or
    // leftover speed.
    _swayRotation = _previousChestRotation = chest;
    _swayAngularVelocity = _chestMotion = {};
    _lean = _leanVelocity = 0;
    return Quat::Identity;
  }
  SimulateSway(LeadOf(chest, seconds) * chest, seconds);
  _lean = SmoothDamp(_lean, isSwaying ? leanTarget : 0.f, _leanVelocity, _leanSmoothTime, seconds);
  const Quat offset = Quat::AngleAxis(_lean, Vec3::Right) * _swayRotation * Inverse(chest);
  return LerpUnclamped(Quat::Identity, offset, _swayStrength * _swayWeight);
}

// Returns how much further the chest will turn in the next `_amplifyLead` seconds at its present speed.
Quat ChestSway::LeadOf(Quat chest, float seconds) {
  const Vec3 turned = ToRotationVector(chest * Inverse(std::exchange(_previousChestRotation, chest)));
  // At 3 radians a second and a lead of 0.12 s the chest is led by 0.36 radians, about 21 degrees.
  _chestMotion = Lerp(_chestMotion, turned / seconds, DampedShare(1 / std::max(_motionSmoothTime, 0.001f), seconds));
  const Vec3 lead = _chestMotion * _amplifyLead;
  const float most = ToRadians(_amplifyMaxAngle);
  return FromRotationVector(Length(lead) > most ? Normalized(lead) * most : lead);
}

void ChestSway::SimulateSway(Quat target, float seconds) {
  const float rate = 2 * Pi * _swayFrequency;
  // Short steps keep the spring stable at low frame rates: 0.02 s gives 2.4, rounded up to 3
  // steps.
  const int steps = CeilToInt(seconds / MaxSwayStep);
  for (int i = 0; i < steps; ++i) {
    const float step = seconds / float(steps);
    const Vec3 error = ToRotationVector(target * Inverse(_swayRotation));
    // The velocity changes before the rotation uses it, which keeps this integration from gaining
    // energy as easily.
    _swayAngularVelocity += (error * (rate * rate) - _swayAngularVelocity * (2 * _swayDampingRatio * rate)) * step;
    _swayRotation = Normalized(FromRotationVector(_swayAngularVelocity * step) * _swayRotation);
  }
  // Measured from the target: a spring lagging by 60 degrees is brought back to 40.
  _swayRotation = RotateTowards(target, _swayRotation, _swayMaxAngle);
}

void ChestSway::Describe(Fields& f) {
  f("frequency", _swayFrequency);
  f("dampingRatio", _swayDampingRatio);
  f("strength", _swayStrength);
  f("maxAngle", _swayMaxAngle);
  f("fadeInDuration", _swayFadeInDuration);
  f("fadeOutDuration", _swayFadeOutDuration);
  f("amplifyLead", _amplifyLead);
  f("amplifyMaxAngle", _amplifyMaxAngle);
  f("motionSmoothTime", _motionSmoothTime);
  f("leanSmoothTime", _leanSmoothTime);
}
