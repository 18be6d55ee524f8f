// The hero's feet: what is heard of them, and the water in which they stand.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "game/props/water_object.hpp"

class AudioEffect;
class Player;
struct AnimationEvent;

class FootSteps : public Component, public IWaterObject, public IWaterExcludeObject {
 public:
  Ref<Water> WaterAround() const;  // none on land, and in a dry spot
  bool IsInWater() const { return bool(WaterAround()); }
  float NormalizedWaterCurrentWaterHeight() const;  // 1 is up to his hips
  bool IsInDeepWater() const { return NormalizedWaterCurrentWaterHeight() > 0.5f; }
  void Restore();  // dry, until a water reports him again

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void OnAnimationEvent(const AnimationEvent& event);
  void OnStepEvent(const AnimationEvent& event, double& steppedAt);
  void Step(bool isSoft);

  Ref<Player> _player;
  AssetRef<AudioEffect> _stepSound, _ladderSound;
  float _softStepVolume = 0.5f;
  double _leftSteppedAt = -Infinity, _rightSteppedAt = -Infinity;
};
