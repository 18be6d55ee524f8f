// A region as the map shows it: a wash of colour, deeper towards its border, and its name.
#pragma once
#include "engine/ui/ui_graphic.hpp"
#include "game/ui/windows/map/drawing/world_map.hpp"

class UIFreeformPolygon;
class UILocalizedLabel;
class UiGroup;
struct MapFrame;

class UIMapRegion : public UiGraphic {  // it draws the border itself
 public:
  void Present(const WorldRegion& region, const MapFrame& frame);

  const ::Guid& Guid() const { return _guid; }
  const LocString& Name() const { return _name; }
  const UIFreeformPolygon& Polygon() const { return *_polygon; }
  UiGroup& CanvasGroup() const { return *_canvasGroup; }
  Vec2 ToPolygon(Vec2 mapPoint) const;

  void BuildMesh(UiDrawing& mesh) override;
  void Describe(Fields& f) override;

 private:
  Ref<UIFreeformPolygon> _polygon;
  Ref<UiGroup> _canvasGroup;
  Ref<UILocalizedLabel> _label;
  float _borderWidth = 10, _washWidth = 90;

  ::Guid _guid;
  LocString _name;
  std::vector<Vec2> _outline;  // anticlockwise
};
