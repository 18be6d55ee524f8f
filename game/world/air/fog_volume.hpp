// Boxes with a fog of their own, and the point whose fog is shown.
#pragma once
#include "engine/assets/asset.hpp"
#include "engine/math/color.hpp"
#include "engine/scene/scene_object.hpp"

class FogVolumeData : public Asset {
 public:
  ::Color Color = ::Color::Black;
  float StartDistance = 100, EndDistance = 500;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;
};

class FogSystemSettings : public Asset {
 public:
  Ptr<FogVolumeData> DefaultFogData;  // outside of all volumes
  void Describe(Fields& f) override { f("defaultFogData", DefaultFogData); }
};

// The box has the size of its object's scale.
class FogVolume : public Component {
 public:
  // Null: the default fog, for a volume that only changes something else, such as the light.
  Ptr<::FogVolumeData> FogVolumeData;
  float BlendDistance = 10;
  int Priority = 0;  // inside a volume, those of lower priority are ignored

  float EvaluateBlendFactor(Vec3 position) const;  // 0 outside the box, 1 at BlendDistance or deeper inside

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;
};

class FogVolumeEvaluator : public Component {
 public:
  static inline Ref<FogVolumeEvaluator> Instance;  // the one that was created last
  void OnCreated() override { Instance = this; }
};
