/*
 * Draws the baked mesh if there is one, and otherwise triangulates the points, refines the
 * triangles on request and colours each vertex by its distance to the outline. The questions about
 * points and rectangles use the point list even when a baked mesh is drawn. Code that changes the
 * points or the baked mesh must call MarkMesh, as the setters and UpdateBounds do.
 */
#include "game/ui/kit/graphics/ui_freeform_polygon.hpp"

#include "engine/data/types.hpp"
#include "engine/render/mesh.hpp"
#include "game/ui/kit/graphics/polygon_mesh.hpp"

REGISTER_TYPE(UIFreeformPolygon);

static constexpr float LeastEdgeLength = 5, LeastGradientWidth = 0.01f, LeastSize = 0.1f;

void UIFreeformPolygon::Describe(Fields& f) {
  UiGraphic::Describe(f);
  f("points", _points);
  f("bakedMesh", _bakedMesh);
  f("autoSubdivide", _autoSubdivide);
  f("maxEdgeLength", _maxEdgeLength);
  f("relaxIterations", _relaxIterations);
  f("relaxStrength", _relaxStrength);
  f("enableGradient", _enableGradient);
  f("innerColor", _innerColor);
  f("gradientWidth", _gradientWidth);
  f("gradientResolution", _gradientResolution);
}

void UIFreeformPolygon::SetPoints(std::vector<Vec2> points) {
  _points = std::move(points);
  MarkMesh();
}

void UIFreeformPolygon::SetBakedMesh(Ptr<::Mesh> mesh) {
  _bakedMesh = std::move(mesh);
  MarkMesh();
}

bool UIFreeformPolygon::IsPointInsidePolygon(Vec2 point) const {
  return PolygonGeometry::IsPointInsidePolygon(point, _points);
}

bool UIFreeformPolygon::IsRectIntersectingPolygon(const Rect& rect) const {
  return PolygonGeometry::IsRectIntersectingPolygon(rect, _points, Area().LocalRect());
}

float UIFreeformPolygon::DistanceToPolygon(Vec2 point) const {
  return PolygonGeometry::DistanceToPolygon(point, _points);
}

Color UIFreeformPolygon::ColorAt(Vec2 point) const {
  if (!_enableGradient) return Tint();
  // The share grows from 0 on the outline: with a width of 50, a point 25 inside is halfway
  // between the two colours. The lower limit prevents a division by zero.
  return Lerp(Tint(), _innerColor, DistanceToPolygon(point) / std::max(_gradientWidth, LeastGradientWidth));
}

void UIFreeformPolygon::BuildMesh(UiDrawing& mesh) {
  if (_bakedMesh) {
    AddBaked(mesh);
    return;
  }
  if (_points.size() < 3) return;
  PolygonMesh filling = PolygonMesh::Triangulate(_points);
  if (_autoSubdivide) {
    filling.AutoSubdivideTriangles(std::max(_maxEdgeLength, LeastEdgeLength));
    // Right after Triangulate every vertex is on the boundary, so relaxing has an effect only on
    // the vertices that the splits have added.
    filling.RelaxMesh(_points, _relaxIterations, _relaxStrength);
  }
  // Triangulate makes vertices only on the outline, where the distance is 0 and the colour is the
  // plain tint. The fade needs the inner vertices that this adds.
  if (_enableGradient) filling = filling.Subdivided(_gradientResolution);
  for (Vec2 vertex : filling.Vertices) mesh.Vertices.push_back({{vertex.X, vertex.Y, 0}, {}, ColorAt(vertex)});
  for (auto [a, b, c] : filling.Triangles) mesh.AddTriangle(a, b, c);
}

void UIFreeformPolygon::AddBaked(UiDrawing& mesh) const {
  const ::Mesh& baked = *_bakedMesh;
  // The baked mesh may have fewer texture coordinates or colours than positions. The rest get a
  // zero coordinate and the tint.
  for (size_t i = 0; i < baked.Positions.size(); ++i)
    mesh.Vertices.push_back({baked.Positions[i], i < baked.Uvs.size() ? baked.Uvs[i] : Vec2(),
                             i < baked.Colors.size() ? baked.Colors[i] : Color32(Tint())});
  mesh.Indices.assign(baked.Indices.begin(), baked.Indices.end());
}

void UIFreeformPolygon::UpdateBounds() {
  if (_points.size() < 3) return;
  Bounds around = Bounds::Nothing();
  for (Vec2 point : _points) around = around.With(Vec3{point.X, point.Y, 0});
  const Vec2 size{std::max(around.Size().X, LeastSize), std::max(around.Size().Y, LeastSize)};
  // Moves the middle of the points to where the pivot puts the middle of the rectangle. For points
  // from 0 to 100 and a pivot of 0.5 the offset is -50, so they then run from -50 to 50.
  const Vec2 offset = size * (Vec2{0.5f, 0.5f} - Area().Pivot()) - Vec2{around.Center().X, around.Center().Y};
  for (Vec2& point : _points) point += offset;
  // The object moves the opposite way. Going through ToWorld applies its rotation and scale to the
  // offset.
  Tf().SetPosition(Tf().ToWorld({-offset.X, -offset.Y, 0}));
  Area().SetSize(size);
  MarkMesh();
}
