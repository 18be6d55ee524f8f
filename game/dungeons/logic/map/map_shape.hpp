// The floor plan of a dungeon block as the map draws it: a grid of cells, and the flat mesh made of it. Coordinates are
// metres in the block's own x-z plane.
#pragma once
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

class MapShapeGrid {
 public:
  // Cells are given row by row; those that are missing are empty. Throws std::invalid_argument unless `cell`, `width`
  // and `height` are positive.
  MapShapeGrid(float originX, float originZ, float cell, int width, int height, std::vector<bool> cells = {});

  // Reads "m1;originX;originZ;cell;width;height;runs", the runs being the lengths of empty and filled stretches in
  // turn.
  static std::optional<MapShapeGrid> TryDecode(std::string_view text);
  std::string Encode() const;
  MapShapeGrid Finer(int parts) const;  // splits each side of a cell, so that the mesher cuts smaller corners

  float OriginX() const { return _originX; }
  float OriginZ() const { return _originZ; }
  float Cell() const { return _cell; }
  int Width() const { return _width; }
  int Height() const { return _height; }
  float CenterX(int x) const { return _originX + (float(x) + 0.5f) * _cell; }
  float CenterZ(int z) const { return _originZ + (float(z) + 0.5f) * _cell; }
  bool operator[](int x, int z) const;  // everything around the grid is empty

 private:
  float _originX, _originZ, _cell;
  int _width, _height;
  std::vector<bool> _cells;
};

class MapShapeMesh {
 public:
  struct Point {
    float X, Z;
  };

  std::vector<float> X, Z;     // one entry a vertex
  std::vector<int> Triangles;  // three vertex indices each, all with the same winding

  int VertexCount() const { return int(X.size()); }
  int AddVertex(float x, float z);
  void AddTriangle(int a, int b, int c);  // in any order; ignored if it has no area
  void AddConvexPolygon(std::span<const Point> polygon);
};

namespace MapShapeMesher {
// Returns the area of the filled cells, with the corners of its outline cut. The inside is merged into large rectangles
// to save triangles.
MapShapeMesh Build(const MapShapeGrid& grid);
MapShapeMesh Clip(const MapShapeMesh& source, float minX, float minZ, float maxX, float maxZ);
}  // namespace MapShapeMesher
