// A polygon of any shape, whose colour can fade towards the inside. The regions of the map use it.
#pragma once
#include <vector>

#include "engine/ui/ui_graphic.hpp"

class Mesh;

// Points and rectangles are in the polygon's local space.
class UIFreeformPolygon : public UiGraphic {
 public:
  const std::vector<Vec2>& Points() const { return _points; }
  void SetPoints(std::vector<Vec2> points);
  const Ptr<::Mesh>& BakedMesh() const { return _bakedMesh; }  // if set, replaces the mesh made from the points
  void SetBakedMesh(Ptr<::Mesh> mesh);

  bool IsPointInsidePolygon(Vec2 point) const;
  bool IsRectIntersectingPolygon(const Rect& rect) const;  // false outside the polygon's own UiRect
  float DistanceToPolygon(Vec2 point) const;
  void UpdateBounds();  // fits the UiRect to the points, which stay where they are on the screen

  void BuildMesh(UiDrawing& mesh) override;
  void Describe(Fields& f) override;

 private:
  void AddBaked(UiDrawing& mesh) const;
  Color ColorAt(Vec2 point) const;

  std::vector<Vec2> _points{{-50, -50}, {-50, 50}, {50, 50}, {50, -50}};
  bool _autoSubdivide = false;
  float _maxEdgeLength = 30;
  int _relaxIterations = 20;
  float _relaxStrength = 0.5f;
  bool _enableGradient = true;
  Color _innerColor{1, 1, 1, 0};
  float _gradientWidth = 50;
  int _gradientResolution = 3;
  Ptr<::Mesh> _bakedMesh;
};
