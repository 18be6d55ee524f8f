// Boxes with a fog of their own, and the point at which the fog is judged.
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
  Ptr<::FogVolumeData> FogVolumeData;  // none: the default, in a volume for what else is there
  float BlendDistance = 10;
  int Priority = 0;  // where a volume reaches, those of lower priority don't count

  float EvaluateBlendFactor(Vec3 position) const;  // 0 outside, 1 from the blend distance inwards

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;
};

class FogVolumeEvaluator : public Component {
 public:
  static inline Ref<FogVolumeEvaluator> Instance;  // the last that was made
  void OnCreated() override { Instance = this; }
};
