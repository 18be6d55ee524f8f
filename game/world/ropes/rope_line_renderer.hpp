// Draws a rope with a line renderer. Both are on the same object.
#pragma once
#include <optional>

#include "engine/render/property_set.hpp"
#include "engine/scene/scene_object.hpp"

class LineRenderer;
class RopeSimulator;

class RopeLineRenderer : public Component {
 public:
  float LineWidth = 1;
  std::optional<float> XTextureScalePeerUnit, YTextureScalePeerUnit;  // texture repeats per metre of rope

  Ptr<::Texture> Texture() const;
  void SetTexture(Ptr<::Texture> texture);
  void SetTextureTiling(Vec2 tiling);  // doesn't change the offset

  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  PropertySet Props() const;  // the line's present overrides of its material

  Ref<LineRenderer> _lineRenderer;
  Ref<RopeSimulator> _rope;
};
