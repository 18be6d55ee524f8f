// How a kind of body, such as flesh, bone or marble, reacts to hits.
#pragma once
#include "engine/assets/asset.hpp"

class AudioEffect;

class CharacterBody : public Asset {
 public:
  bool BloodOnMeleeHit = true, BloodOnProjectileHit = true, ArrowsStick = true, BloodOnBackstab = true, Bleeds = true;
  bool DoubleHeadShotDamage = true, RaisedAsSkeleton = true, LeavesFootprints = true;
  Ptr<AudioEffect> MeleeHitSfx;  // null: the weapon's own sound, if BloodOnMeleeHit

  static CharacterBody& Fallback();  // flesh and blood

  void Describe(Fields& f) override;
};
