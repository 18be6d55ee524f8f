// How a kind of body takes being hit: flesh, bone, bronze.
#pragma once
#include "engine/assets/asset.hpp"

class AudioEffect;

class CharacterBody : public Asset {
 public:
  bool BloodOnMeleeHit = true, BloodOnProjectileHit = true, ArrowsStick = true, BloodOnBackstab = true, Bleeds = true;
  bool DoubleHeadShotDamage = true, RaisedAsSkeleton = true, LeavesFootprints = true;
  Ptr<AudioEffect> MeleeHitSfx;  // without one, weapons play their own if there is blood

  static CharacterBody& Fallback();  // flesh and blood

  void Describe(Fields& f) override;
};
