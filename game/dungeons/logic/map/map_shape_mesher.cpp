/*
 * Builds the map mesh of a block from its grid, and cuts meshes to a rectangle. Build looks at the
 * squares between cell centres: those with one to three filled corners become small polygons at
 * once, while those with four are flagged and then merged into rectangles. Clip cuts each triangle
 * at the four sides in turn. Both hand convex polygons to MapShapeMesh, which splits them into
 * triangles. Polygons don't share vertices.
 */
#include "game/dungeons/logic/map/map_shape.hpp"

#include <algorithm>

namespace {

using Point = MapShapeMesh::Point;

// The squares between the centres of four neighbouring cells, with a rim that reaches half a cell out of the grid.
// Square (column, row) has its first corner in the centre of cell (column - 1, row - 1).
struct Squares {
  const MapShapeGrid& Grid;
  // Must stay declared before Full, whose size is computed from these two.
  int Columns = Grid.Width() + 1, Rows = Grid.Height() + 1;
  std::vector<bool> Full = std::vector<bool>(size_t(Columns) * size_t(Rows));  // and not yet part of a rectangle

  // Returns a proxy to the flag, so callers can assign through it. There is no bounds check.
  auto At(int column, int row) { return Full[size_t(row) * size_t(Columns) + size_t(column)]; }

  bool RowFree(int column, int row, int width) {
    for (int i = 0; i < width; ++i)
      if (!At(column + i, row)) return false;
    return true;
  }

  // With the origin at 0 and cells of 1 m, square (0, 0) starts at -0.5, the centre of a cell
  // outside the grid. The grid reads such cells as empty.
  Point Corner(int column, int row) const { return {Grid.CenterX(column - 1), Grid.CenterZ(row - 1)}; }
};

// Adds the polygon of a square's filled corners. It is cut in the middle of each side between a filled and an empty
// corner.
void AddPartlyFilled(MapShapeMesh& mesh, Point corner, float cell, const std::array<bool, 4>& filled) {
  float half = cell * 0.5f;
  const std::array<Point, 4> corners{{{corner.X, corner.Z},
                                      {corner.X + cell, corner.Z},
                                      {corner.X + cell, corner.Z + cell},
                                      {corner.X, corner.Z + cell}}};
  const std::array<Point, 4> middles{{{corner.X + half, corner.Z},
                                      {corner.X + cell, corner.Z + half},
                                      {corner.X + half, corner.Z + cell},
                                      {corner.X, corner.Z + half}}};
  std::vector<Point> polygon;
  // Goes round the square once, so the points come out in outline order; middles[i] lies between
  // corners i and i + 1. One filled corner gives a triangle, two neighbours a rectangle, three a
  // pentagon. Two opposite corners give a hexagon, which joins cells that touch only diagonally.
  for (size_t i = 0; i < 4; ++i) {
    if (filled[i]) polygon.push_back(corners[i]);
    if (filled[i] != filled[(i + 1) % 4]) polygon.push_back(middles[i]);
  }
  mesh.AddConvexPolygon(polygon);
}

void MergeFullSquares(MapShapeMesh& mesh, Squares& squares) {
  for (int row = 0; row < squares.Rows; ++row)
    for (int column = 0; column < squares.Columns; ++column) {
      if (!squares.At(column, row)) continue;
      // Grows to the right as far as it can, then by whole rows of that width. A 3x2 area of full
      // squares becomes one rectangle of two triangles instead of twelve.
      int width = 1, height = 1;
      while (column + width < squares.Columns && squares.At(column + width, row)) width++;
      while (row + height < squares.Rows && squares.RowFree(column, row + height, width)) height++;
      // Used squares are cleared, so that no later rectangle covers them again.
      for (int z = 0; z < height; ++z)
        for (int x = 0; x < width; ++x) squares.At(column + x, row + z) = false;

      auto [x, z] = squares.Corner(column, row);
      float right = x + float(width) * squares.Grid.Cell(), far = z + float(height) * squares.Grid.Cell();
      mesh.AddConvexPolygon(std::array<Point, 4>{{{x, z}, {right, z}, {right, far}, {x, far}}});
    }
}

// Cuts off what lies beyond one side of the rectangle.
std::vector<Point> ClipAxis(const std::vector<Point>& polygon, float Point::* axis, float bound, bool keepAbove) {
  std::vector<Point> kept;
  auto distance = [&](Point p) { return keepAbove ? p.*axis - bound : bound - p.*axis; };
  for (size_t i = 0; i < polygon.size(); ++i) {
    Point p = polygon[i], q = polygon[(i + 1) % polygon.size()];
    float dp = distance(p), dq = distance(q);
    if (dp >= 0) kept.push_back(p);
    if ((dp >= 0) == (dq >= 0)) continue;
    // The two distances have different signs here, so the divisor isn't zero. Between X = 1 and X
    // = 4 with an upper bound of 3, the distances are 2 and -1, so t is 2/3 and the crossing lies
    // at X = 3.
    float t = dp / (dp - dq);
    Point crossing{p.X + t * (q.X - p.X), p.Z + t * (q.Z - p.Z)};
    // Set exactly, because rounding could leave the point slightly off the bound.
    crossing.*axis = bound;
    kept.push_back(crossing);
  }
  return kept;
}

}  // namespace

MapShapeMesh MapShapeMesher::Build(const MapShapeGrid& grid) {
  MapShapeMesh mesh;
  Squares squares{grid};
  for (int row = 0; row < squares.Rows; ++row)
    for (int column = 0; column < squares.Columns; ++column) {
      // The order has to match `corners` in AddPartlyFilled: around the square, starting at its
      // lowest x and z.
      std::array filled{grid[column - 1, row - 1], grid[column, row - 1], grid[column, row], grid[column - 1, row]};
      auto count = std::ranges::count(filled, true);
      if (count == 4)
        squares.At(column, row) = true;
      else if (count > 0)
        AddPartlyFilled(mesh, squares.Corner(column, row), grid.Cell(), filled);
    }
  MergeFullSquares(mesh, squares);
  return mesh;
}

MapShapeMesh MapShapeMesher::Clip(const MapShapeMesh& source, float minX, float minZ, float maxX, float maxZ) {
  MapShapeMesh clipped;
  for (size_t i = 0; i < source.Triangles.size(); i += 3) {
    std::vector<Point> polygon;
    for (size_t corner = i; corner < i + 3; ++corner) {
      auto vertex = size_t(source.Triangles[corner]);
      polygon.push_back({source.X[vertex], source.Z[vertex]});
    }
    polygon = ClipAxis(polygon, &Point::X, minX, true);
    polygon = ClipAxis(polygon, &Point::X, maxX, false);
    polygon = ClipAxis(polygon, &Point::Z, minZ, true);
    polygon = ClipAxis(polygon, &Point::Z, maxZ, false);
    // A triangle that lies wholly outside has no points left by now, and AddConvexPolygon ignores
    // it.
    clipped.AddConvexPolygon(polygon);
  }
  return clipped;
}
