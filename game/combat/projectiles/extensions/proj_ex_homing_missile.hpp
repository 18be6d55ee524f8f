// A missile that, once it is about to miss, climbs, turns towards its target, and then flies straight on.
#pragma once
#include "game/combat/projectiles/extensions/projectile_extension.hpp"
#include "game/core/ranged_float.hpp"

class ProjEx_Boss_MedusaHomingMissile : public ProjectileExtension, public IHomingProjectileTargetProvider {
 public:
  void OnCreated() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  enum class Stage { Unlaunched, OnCourse, Climbing, Homing, Straight };
  void OnLaunched();
  void Enter(Stage stage);
  void SteerTowards(Vec3 direction, float seconds);

  float _upwardPhaseDuration = 0.5f, _upwardDurationRandomness = 0.25f, _homingDuration = 1.5f;
  RangedFloat _homingSpeed = 10, _postHomingSpeed{15, 20};
  float _upwardForce = 5, _upwardSpreadMultiplier = 0.5f;
  float _missDotThreshold = 0.7f;  // cosine of the angle to the target; below it, the missile would miss
  Ptr<AudioEffect> _flyingSfx;

  Stage _stage = Stage::Unlaunched;
  float _timeSinceHomingStarted = 0;
  float _chosenPostHomingSpeed = 0, _chosenHomingSpeed = 0, _chosenUpwardPhaseDuration = 0;
  Vec3 _chosenUpwardDirection;
};
