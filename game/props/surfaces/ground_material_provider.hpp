// Names the material of a collider of the scenery by the sound of steps on it.
#pragma once
#include <string>

#include "engine/assets/asset_ref.hpp"

class AudioEffect;

class GroundMaterialProvider : public Component {
 public:
  Ref<AudioEffect> Sfx() const { return _sfx; }
  const AssetRef<AudioEffect>& SfxRef() const { return _sfxRef; }
  const std::string& MaterialName() const;  // such as "AudioEffect-grass"

  void Describe(Fields& f) override {
    f("sfx", _sfx);
    f("materialName", _materialName);
    f("sfxRef", _sfxRef);
  }

 private:
  Ptr<AudioEffect> _sfx;
  std::string _materialName;
  AssetRef<AudioEffect> _sfxRef;
};
