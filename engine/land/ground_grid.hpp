// The land in a rectangle, sampled at every whole metre. Neighbouring grids sample the same places along their common
// edge, so they meet without a seam.
#pragma once
#include "engine/land/landform.hpp"

class GroundGrid {
 public:
  struct Node : LandSample {
    Vec3 Position, Normal;
    float Openness = 1;  // to the sky: less in hollows and at the foot of cliffs
  };
  using Corners = std::array<const Node*, 3>;  // clockwise from above

  GroundGrid(const Landform& land, RectInt area);

  const Landform& Land() const { return _land; }
  RectInt Area() const { return _area; }
  const Node& At(int x, int z) const { return _nodes[IndexOf(x, z)]; }
  size_t IndexOf(const Node& node) const { return size_t(&node - _nodes.data()); }
  size_t NodeCount() const { return _nodes.size(); }

  std::array<Corners, 2> TrianglesOf(int x, int z) const;  // of the cell whose south-west corner this is
  template <class F> void EachTriangle(RectInt cells, F visit) const {
    for (int z = cells.Min.Y; z < cells.Max.Y; ++z)
      for (int x = cells.Min.X; x < cells.Max.X; ++x)
        for (const Corners& triangle : TrianglesOf(x, z)) visit(triangle);
  }
  std::vector<RectInt> Chunks(int size) const;  // up to this many metres wide; together they fill the area

 private:
  static constexpr int Margin = 2;  // in metres: normals and openness need the heights this far around the area
  size_t IndexOf(int x, int z) const {
    return size_t((z - _area.Min.Y + Margin) * _rowLength + (x - _area.Min.X + Margin));
  }

  const Landform& _land;
  RectInt _area;
  int _rowLength;
  std::vector<Node> _nodes;
};
