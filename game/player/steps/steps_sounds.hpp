// Sounds of the hero's steps. The ground, ladders and armour can have sounds of their own.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "game/audio/audio_effect.hpp"

class StepsSounds : public Asset {
 public:
  AssetRef<AudioEffect> WaterShallow, WaterMid, WaterDeep;
  AssetRef<AudioEffect> Fallback;  // of ground without a GroundMaterialProvider
  AssetRef<AudioEffect> Ladder;    // of ledges, and of ladders without their own
  AssetRef<AudioEffect> AddMidWeightStepSound, AddHeavyWeightStepSound;
  float SoftStepVolume = 0.5f;

  void Describe(Fields& f) override;
};
