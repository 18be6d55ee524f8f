/*
 * Follows a map shape from its text to triangles: MapShapeGrid decodes the cells, MapShapeMesher
 * builds a mesh with cut corners from them, and Clip trims that to a rectangle. The results are
 * mostly judged by their area, which doesn't depend on how the mesh is split up.
 */
#include "game/dungeons/logic/map/map_shape.hpp"

#include <gmock/gmock.h>

namespace {

double Area(const MapShapeMesh& mesh) {
  double area = 0;
  for (size_t i = 0; i < mesh.Triangles.size(); i += 3) {
    auto corner = [&](size_t k) { return size_t(mesh.Triangles[i + k]); };
    double x = mesh.X[corner(0)], z = mesh.Z[corner(0)];
    // Twice the signed area of the triangle. It is negative for the one direction of turning that
    // is allowed, hence the subtraction below.
    double cross =
        (mesh.X[corner(1)] - x) * (mesh.Z[corner(2)] - z) - (mesh.Z[corner(1)] - z) * (mesh.X[corner(2)] - x);
    EXPECT_LT(cross, 0) << "all triangles turn the same way";
    area -= cross / 2;
  }
  return area;
}

}  // namespace

TEST(MapShapeGrid, ReadsRunsOfEmptyAndFilledCells) {
  // The fields are the origin, the cell size, the width, the height and the runs, which begin with
  // empty cells and go row by row. The blank run is skipped, so the cells read empty, filled,
  // empty, filled.
  auto grid = MapShapeGrid::TryDecode("m1;-1.5; +2e0 ;.5;2;2;1,1,,1,1");
  ASSERT_TRUE(grid);
  EXPECT_EQ(grid->OriginX(), -1.5f);
  EXPECT_EQ(grid->CenterX(0), -1.25f);
  EXPECT_EQ(grid->CenterZ(1), 2.75f);
  EXPECT_TRUE(((*grid)[1, 0] && (*grid)[1, 1]));
  // Cells outside the grid read as empty.
  EXPECT_FALSE(((*grid)[0, 0] || (*grid)[0, 1] || (*grid)[2, 0] || (*grid)[-1, 1]));

  for (const char* broken :
       {"", "m1;0;0;1;2;2", "m1;0;0;1;2;2;4;", "m2;0;0;1;2;2;4", "m1;0;0;0;2;2;4", "m1;0;0;1;0;2;0", "m1;0;0;1;2;2;3",
        "m1;0;0;1;2;2;5", "m1;0;0;1;2;2;5,-1", "m1;0;0;1;2;2;4,x", "m1;0;;1;2;2;4", "m1;0;0;nan;2;2;4",
        "m1;0;0;1;2.5;2;4", "m1;0;0;1;2000000000;2000000000;2000000000"})
    EXPECT_FALSE(MapShapeGrid::TryDecode(broken)) << broken;
  EXPECT_THROW(MapShapeGrid(0, 0, 1, 0, 2), std::invalid_argument);
}

TEST(MapShapeMesher, CutsCornersAndMergesWhatIsFull) {
  MapShapeMesh diamond = MapShapeMesher::Build(*MapShapeGrid::TryDecode("m1;0;0;2;1;1;0,1"));
  EXPECT_EQ(diamond.Triangles.size(), 4u * 3);
  EXPECT_EQ(Area(diamond), 2);
  EXPECT_THAT(diamond.X, testing::Each(testing::AllOf(testing::Ge(0), testing::Le(2))));

  MapShapeMesh square = MapShapeMesher::Build(*MapShapeGrid::TryDecode("m1;0;0;1;2;2;0,4"));
  // Each of the four corners loses a triangle with sides of 0.5, which is 0.125.
  EXPECT_EQ(Area(square), 4 - 4 * 0.125);

  // Two cells that touch at a corner are joined there.
  MapShapeMesh joined = MapShapeMesher::Build(*MapShapeGrid::TryDecode("m1;0;0;1;2;2;0,1,2,1"));
  // Each cell alone is a diamond of 0.5, and the bridge between them adds another 0.5.
  EXPECT_EQ(Area(joined), 2 * 0.5 + 0.5);

  // An L of full squares: one rectangle of 3 x 1, and one of 1 x 2.
  auto withoutRim = [](const char* text) {
    MapShapeMesh mesh = MapShapeMesher::Build(*MapShapeGrid::TryDecode(text));
    // The merged rectangles come last in the mesh, with four vertices each.
    return std::vector(mesh.X.end() - 8, mesh.X.end());
  };
  EXPECT_THAT(withoutRim("m1;0;0;1;4;4;0,10,2,2,2"),
              testing::ElementsAre(0.5f, 3.5f, 3.5f, 0.5f, 0.5f, 1.5f, 1.5f, 0.5f));
}

TEST(MapShapeMesher, ClipsToARectangle) {
  MapShapeMesh mesh = MapShapeMesher::Build(*MapShapeGrid::TryDecode("m1;0;0;1;4;4;0,16"));
  MapShapeMesh same = MapShapeMesher::Clip(mesh, 0, 0, 4, 4);
  EXPECT_EQ(same.Triangles.size(), mesh.Triangles.size());
  EXPECT_EQ(Area(same), Area(mesh));
  EXPECT_EQ(MapShapeMesher::Clip(mesh, 5, 0, 9, 4).VertexCount(), 0);

  // The rectangle lies inside the uncut middle, so the area is simply 1.75 by 1.75.
  MapShapeMesh part = MapShapeMesher::Clip(mesh, 1, 1.25f, 2.75f, 3);
  EXPECT_FLOAT_EQ(float(Area(part)), 1.75f * 1.75f);
  EXPECT_EQ(std::ranges::minmax(part.X).min, 1);
  EXPECT_EQ(std::ranges::minmax(part.X).max, 2.75f);
}

TEST(MapShapeMesh, KeepsOnlyTrianglesWithAnArea) {
  MapShapeMesh mesh;
  for (int i = 0; i < 3; ++i) mesh.AddVertex(float(i), float(i));
  mesh.AddVertex(1, 0);
  // The first three vertices lie on one line.
  mesh.AddTriangle(0, 1, 2);
  EXPECT_TRUE(mesh.Triangles.empty());
  // This one turns the wrong way, so two corners are swapped; the next is stored as given.
  mesh.AddTriangle(0, 3, 1);
  mesh.AddTriangle(0, 1, 3);
  EXPECT_THAT(mesh.Triangles, testing::ElementsAre(0, 1, 3, 0, 1, 3));
  EXPECT_THROW(mesh.AddTriangle(0, 1, 4), std::out_of_range);
}
