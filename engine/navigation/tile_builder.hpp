// Turns what lies in a square of the world into polygons that can be walked on. Any thread may do it.
#pragma once
#include <utility>

#include "engine/navigation/nav_part.hpp"

struct rcPolyMesh;
struct rcPolyMeshDetail;

// One tile in Detour's format, and its polygons, from which the tile is packed again when links change.
class TileMesh {
 public:
  TileMesh(NavGrid::Square at, const NavParts& parts);
  TileMesh(TileMesh&&) noexcept;
  TileMesh& operator=(TileMesh&&) noexcept;
  ~TileMesh();

  struct Data {
    unsigned char* Bytes = nullptr;  // null if there is no ground
    int Size = 0;
  };
  void Pack(const NavParts& parts);  // makes the tile's data from the polygons and the links among the parts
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
