// The triangles that fill a polygon, and ways to make them finer.
#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "game/ui/kit/graphics/polygon_geometry.hpp"

struct PolygonMesh {
  using Triangle = std::array<uint32_t, 3>;
  static constexpr int MostSplits = 2000;

  std::vector<Vec2> Vertices;
  std::vector<Triangle> Triangles;
  std::vector<bool> IsBoundary;  // for each vertex: it lies on the outline

  // By cutting off ears. Of an outline that crosses itself it gives what it found until then.
  static PolygonMesh Triangulate(PolygonGeometry::Outline points);

  void AutoSubdivideTriangles(float maxEdge);  // halves longer edges
  // Moves the inner vertices towards the middle of their neighbours, but never out of the outline.
  void RelaxMesh(PolygonGeometry::Outline outline, int iterations, float strength);
  PolygonMesh Subdivided(int depth) const;  // each triangle into 4^depth, which share no vertices

 private:
  void SplitEdge(size_t triangle, uint32_t from, uint32_t to, uint32_t opposite);
  void SubdivideTriangle(Vec2 a, Vec2 b, Vec2 c, int depth);
};
