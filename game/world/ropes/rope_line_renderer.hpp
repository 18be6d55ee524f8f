// Draws the rope beside it with the line renderer beside it.
#pragma once
#include <optional>

#include "engine/render/property_set.hpp"
#include "engine/scene/scene_object.hpp"

class LineRenderer;
class RopeSimulator;

class RopeLineRenderer : public Component {
 public:
  float LineWidth = 1;
  std::optional<float> XTextureScalePeerUnit, YTextureScalePeerUnit;  // repeats of its picture for each metre of rope

  Ptr<::Texture> Texture() const;
  void SetTexture(Ptr<::Texture> texture);
  void SetTextureTiling(Vec2 tiling);  // its offset stays

  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  PropertySet Props() const;  // what the line has over its material now

  Ref<LineRenderer> _lineRenderer;
  Ref<RopeSimulator> _rope;
};
