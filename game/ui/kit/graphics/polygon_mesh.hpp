// The triangles that fill a polygon, and functions that subdivide them.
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
  std::vector<bool> IsBoundary;  // for each vertex, whether it lies on the outline; empty in a mesh from Subdivided

  // Triangulates by ear clipping. If the outline crosses itself, some triangles may be missing.
  static PolygonMesh Triangulate(PolygonGeometry::Outline points);

  void AutoSubdivideTriangles(float maxEdge);  // splits longer edges, at most MostSplits times
  // Moves the inner vertices towards the middle of their neighbours, but never out of the outline.
  void RelaxMesh(PolygonGeometry::Outline outline, int iterations, float strength);
  PolygonMesh Subdivided(int depth) const;  // splits each triangle into 4^depth triangles, which share no vertices

 private:
  void SplitEdge(size_t triangle, uint32_t from, uint32_t to, uint32_t opposite);
  void SubdivideTriangle(Vec2 a, Vec2 b, Vec2 c, int depth);
};
