// Turns what lies in a square of the world into polygons that can be walked on. Any thread may do it.
#pragma once
#include <optional>

#include "engine/navigation/nav_part.hpp"

struct rcPolyMesh;
struct rcPolyMeshDetail;

// Who the mesh is for, and how finely it is made. In metres, unless it says cells.
namespace NavGrid {
inline constexpr float TileSize = 24;
inline constexpr float Cell = 0.2f, CellHeight = 0.1f;
inline constexpr int RadiusCells = 2, HeightCells = 18, ClimbCells = 3;
inline constexpr float SteepestSlope = 45;  // in degrees
inline constexpr float Radius = RadiusCells * Cell, Climb = ClimbCells * CellHeight;
inline constexpr int MostPolygons = 2048;      // of a tile
inline constexpr unsigned char LinkCost = 63;  // where the library looks for the cost of links

struct Square {
  int X = 0, Z = 0;
  friend constexpr auto operator<=>(Square, Square) = default;
};
Square At(Vec3 point);
Bounds BoxOf(Square square);  // as high as the world
}  // namespace NavGrid

// One tile, as the library wants it, and the polygons, from which it is made anew when links change.
class TileMesh {
 public:
  TileMesh(NavGrid::Square at, const NavParts& parts);
  TileMesh(TileMesh&&) noexcept;
  TileMesh& operator=(TileMesh&&) noexcept;
  ~TileMesh();

  struct Data {
    unsigned char* Bytes = nullptr;  // none if there is no ground
    int Size = 0;
  };
  void Pack(const NavParts& parts);  // with their links
  Data Take() { return std::exchange(_data, {}); }

 private:
  void Build(const NavParts& parts);
  struct FreePolygons {
    void operator()(rcPolyMesh* mesh) const;
    void operator()(rcPolyMeshDetail* mesh) const;
  };
  NavGrid::Square _at;
  Bounds _box;
  std::unique_ptr<rcPolyMesh, FreePolygons> _polygons;
  std::unique_ptr<rcPolyMeshDetail, FreePolygons> _heights;
  Data _data;
};
