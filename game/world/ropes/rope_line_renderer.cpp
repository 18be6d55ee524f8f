/*
 * Copies the rope's points to the line renderer late in each frame, and changes the line's texture
 * through its material overrides. The width, the loop flag and the space are set again each time,
 * so a change made directly on the line doesn't last.
 */
#include "game/world/ropes/rope_line_renderer.hpp"

#include "engine/data/types.hpp"
#include "engine/render/line_renderer.hpp"
#include "game/world/ropes/rope_simulator.hpp"

REGISTER_TYPE(RopeLineRenderer);

// Returns a copy, and an empty set if the line has no overrides. The setters change one value in
// it and write the whole set back, which keeps the others.
PropertySet RopeLineRenderer::Props() const {
  const PropertySet* present = _lineRenderer->Overrides();
  return present ? *present : PropertySet();
}

Ptr<Texture> RopeLineRenderer::Texture() const { return Props().Get<Ptr<::Texture>>("_MainTex").value_or(nullptr); }

void RopeLineRenderer::SetTexture(Ptr<::Texture> texture) {
  PropertySet props = Props();
  props.Set("_MainTex", std::move(texture));
  _lineRenderer->Override(props);
}

void RopeLineRenderer::SetTextureTiling(Vec2 tiling) {
  PropertySet props = Props();
  // X and Y are the tiling, Z and W the offset.
  const Vec4 before = props.Get<Vec4>("_MainTex_ST").value_or(Vec4{});
  props.Set("_MainTex_ST", Vec4{tiling.X, tiling.Y, before.Z, before.W});
  _lineRenderer->Override(props);
}

void RopeLineRenderer::OnLateFrame() {
  if (Time::Delta() <= 0) return;
  LineRenderer& line = *_lineRenderer;
  line.SetInWorld(true);
  line.Loop = false;
  line.Style.StartWidth = LineWidth;
  line.Style.EndWidth = LineWidth;
  // A rope of 10 m with 0.5 repeats per metre gets a scale of 5. Without a value, the line keeps
  // its own scale.
  if (XTextureScalePeerUnit) line.Style.TextureScale.X = _rope->FullLength * *XTextureScalePeerUnit;
  if (YTextureScalePeerUnit) line.Style.TextureScale.Y = _rope->FullLength * *YTextureScalePeerUnit;

  line.SetPointCount(size_t(std::max(_rope->PointsCount, 0)));
  for (int i = 0; i < _rope->PointsCount; ++i) line.SetPoint(size_t(i), (*_rope)[i].NewPosition);
}

void RopeLineRenderer::Describe(Fields& f) {
  f("lineRenderer", _lineRenderer, Fill::Self);
  f("rope", _rope, Fill::Self);
  f("lineWidth", LineWidth);
  f("xTextureScalePerUnit", XTextureScalePeerUnit);
  f("yTextureScalePerUnit", YTextureScalePeerUnit);
}
