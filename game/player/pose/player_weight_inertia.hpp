// Shows the weight of the hero's gear: his back leans with changes of speed, and nods with each step.
#pragma once
#include "engine/animation/animator.hpp"
#include "game/core/extra_values_collection.hpp"
#include "game/player/pose/spine_bone.hpp"

class Player;

class PlayerWeightInertia : public Component, public PoseHandler {
 public:
  ExtraValuesCollection TotalInfluenceScaler{this};  // factors of the lean

  void OnStep();
  float NormalizedInertiaLoad() const { return _normalizedInertiaLoad; }  // how hard he accelerates, from 0 to 1
  float FinalInertiaMultiplier() const { return Tier().Inertia * TotalInfluenceScaler.Multiplier(); }
  float FinalStepImpactMultiplier() const { return Tier().StepImpact; }

  void OnCreated() override;
  void OnAnimatorPose(Animator& animator) override;
  void OnDisabled() override { ReturnBones(); }
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  struct GearTier {
    float Inertia = 1, StepImpact = 1, StepImpactRecoverySpeed = 10;
    void Describe(Fields& f);
  };
  const GearTier& Tier() const;
  void CalmDuringAttacks(float seconds);
  void FollowAcceleration(float seconds);
  void BendSpine();
  void ReturnBones();

  Ref<Player> _player;
  std::vector<SpineBone> _spineBones;  // from the lowest upwards
  std::vector<GearTier> _gearTiers{{0.2f, 0, 10}, {0.5f, 0.5f, 5}, {1, 1, 1}};
  float _maxLeanAngle = 30, _responsiveness = 10, _recoverySpeed = 5;
  float _velocitySmoothTime = 0.15f, _accelerationSmoothTime = 0.1f, _maxExpectedAcceleration = 40;
  float _stepImpactAngle = 5;

  std::vector<Vec3> _restingPositions;
  Vec3 _smoothedPosition, _smoothedVelocity, _smoothedWorldAcceleration, _accSmoothRef;
  Vec3 _currentLean, _leanVelocityRef;  // horizontal; lengths in degrees, and in degrees a second
  float _currentStepImpactAngle = 0, _normalizedInertiaLoad = 0, _attackingScale = 1;
};
