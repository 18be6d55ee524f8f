/*
 * Collects quads and whole meshes into one list of vertices and indices. Whatever is added has its
 * indices shifted by the number of vertices already there.
 */
#include "engine/render/ui_mesh.hpp"

void UiMesh::Clear() {
  Vertices.clear();
  Indices.clear();
}

void UiMesh::AddQuad(const Rect& p, const Rect& uv, Color32 tint) {
  AddQuad({{{{p.Min.X, p.Min.Y, 0}, {uv.Min.X, uv.Min.Y}, tint},
            {{p.Min.X, p.Max.Y, 0}, {uv.Min.X, uv.Max.Y}, tint},
            {{p.Max.X, p.Max.Y, 0}, {uv.Max.X, uv.Max.Y}, tint},
            {{p.Max.X, p.Min.Y, 0}, {uv.Max.X, uv.Min.Y}, tint}}});
}

void UiMesh::AddQuad(const std::array<UiVertex, 4>& corners) {
  auto first = uint32_t(Vertices.size());
  Vertices.insert(Vertices.end(), corners.begin(), corners.end());
  // Both triangles share the diagonal from the first corner to the third, so corners out of order
  // would give a crossed shape.
  AddTriangle(first, first + 1, first + 2);
  AddTriangle(first, first + 2, first + 3);
}

void UiMesh::Add(const UiMesh& other) {
  auto first = uint32_t(Vertices.size());
  Vertices.insert(Vertices.end(), other.Vertices.begin(), other.Vertices.end());
  for (uint32_t index : other.Indices) Indices.push_back(first + index);
}

Mat4 CanvasView::OverScreen(Vec2 size) {
  // Maps 0 to size onto -1 to 1: on a canvas 800 wide, x = 600 becomes 600 * 2 / 800 - 1 = 0.5.
  // Depth becomes 0 for every vertex.
  return {{{2 / size.X, 0, 0, 0}, {0, 2 / size.Y, 0, 0}, {0, 0, 0, 0}, {-1, -1, 0, 1}}};
}
