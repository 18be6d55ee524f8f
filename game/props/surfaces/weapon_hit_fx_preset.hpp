// What is heard and seen when a weapon strikes the scenery, by what that is made of.
#pragma once
#include "engine/assets/asset_ref.hpp"

class AudioEffect;
class GroundMaterialProvider;

class WeaponHitFxPreset : public Asset {
 public:
  struct Pair {
    AssetRef<AudioEffect> Sfx;
    AssetRef<Template> VfxPrefab;
    void Describe(Fields& f) {
      f("sfx", Sfx);
      f("vfx", VfxPrefab);
    }
  };

  Pair TryGetPair(Ref<GroundMaterialProvider> ground) const;  // what the material lacks comes from the fallback

  void Describe(Fields& f) override;

 private:
  Pair _fallback, _grass, _wetGrass, _road, _sand, _wood, _metal, _water;
};
