#include "game/ui/windows/map/layers/ui_map_region.hpp"

#include "engine/ui/ui_group.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/ui/kit/graphics/ui_freeform_polygon.hpp"
#include "game/ui/windows/map/map_frame.hpp"

REGISTER_TYPE(UIMapRegion);

void UIMapRegion::Describe(Fields& f) {
  UiGraphic::Describe(f);
  f("polygon", _polygon, Fill::Required);
  f("canvasGroup", _canvasGroup, Fill::Self);
  f("label", _label, Fill::Required);
  f("borderWidth", _borderWidth);
  f("washWidth", _washWidth);
}

void UIMapRegion::Present(const WorldRegion& region, const MapFrame& frame) {
  const auto onMap = [&](Vec2 point) { return frame.WorldToLocal({point.X, 0, point.Y}); };
  _guid = region.Guid;
  _name = region.Name;
  Object().Name = region.Name.Entry.Text();
  _outline.clear();
  for (Vec2 point : region.Outline) _outline.push_back(onMap(point));
  _polygon->SetPoints(_outline);
  _polygon->UpdateBounds();

  SetTint(region.Paint);
  _polygon->SetTint({region.Paint.R, region.Paint.G, region.Paint.B, _polygon->Tint().A});
  _label->Subscribe(region.Name);
  _label->RectTransform().SetAnchoredPosition(onMap(*region.Heart));
  _label->Tf().SetLocalScale(_label->Tf().LocalScale() * region.NameSize);
  MarkMesh();
}

Vec2 UIMapRegion::ToPolygon(Vec2 mapPoint) const {
  const Vec3 local = _polygon->Tf().ToLocal(Tf().ToWorld({mapPoint.X, mapPoint.Y, 0}));
  return {local.X, local.Y};
}

void UIMapRegion::BuildMesh(UiDrawing& mesh) {
  const Color paint = Tint(), ink{paint.R * 0.5f, paint.G * 0.5f, paint.B * 0.5f, 0.9f};
  const auto faded = [](Color color, float alpha) { return Color32(Color{color.R, color.G, color.B, alpha}); };
  const std::pair<float, Color32> rings[]{{-_borderWidth, faded(ink, 0)},
                                          {0, Color32(ink)},
                                          {_borderWidth, faded(paint, 0.6f)},
                                          {_washWidth, faded(paint, 0)}};
  const auto count = uint32_t(_outline.size()), ringCount = uint32_t(std::size(rings));
  for (uint32_t i = 0; i < count; ++i) {
    const uint32_t next = (i + 1) % count;
    const Vec2 along = Normalized(_outline[next] - _outline[(i + count - 1) % count]);
    for (auto [inwards, color] : rings) {
      const Vec2 at = _outline[i] + Vec2{-along.Y, along.X} * inwards;
      mesh.Vertices.push_back({{at.X, at.Y, 0}, {}, color});
    }
    for (uint32_t ring = 0; ring + 1 < ringCount; ++ring) {
      const uint32_t here = i * ringCount + ring, there = next * ringCount + ring;
      mesh.AddTriangle(here, there, there + 1);
      mesh.AddTriangle(here, there + 1, here + 1);
    }
  }
}
