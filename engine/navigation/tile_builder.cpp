/*
 * Turns the ground, obstacles and areas among the parts into polygons with Recast, then packs
 * these and the links into a tile for Detour. Build runs once, in the constructor, and leaves its
 * results in _polygons and _heights; if there is no ground or a step fails, both stay null and
 * Pack makes no data. Pack can run again with other links without repeating the costly build. The
 * packed bytes belong to the object until Take hands them over.
 */
#include "engine/navigation/tile_builder.hpp"

#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/Recast.h>

#include "engine/navigation/ground_columns.hpp"
#include "engine/navigation/nav_areas.hpp"

using namespace NavGrid;

namespace {
constexpr int BorderCells = RadiusCells + 3;  // also read beyond the tile's edge, so that neighbours agree
constexpr int SideCells = int(TileSize / Cell + 0.5f) + 2 * BorderCells;
constexpr int SmallestRegion = 40, MergedRegion = 400;  // in cells

template <auto Free> struct Freeing {
  template <class T> void operator()(T* what) const { Free(what); }
};
template <class T, auto Free> using Owned = std::unique_ptr<T, Freeing<Free>>;

// Recast uses 0 for ground that can't be walked on, so other areas are shifted by one.
unsigned char ToLibrary(int area) {
  return area == NavAreas::NotWalkable ? RC_NULL_AREA : static_cast<unsigned char>(area + 1);
}

// Lowers the bottom by `below`, so that floors slightly beneath the volume are marked as well.
// Recast relabels cells that are still walkable and leaves the others, so an area can't reopen
// blocked ground.
void Mark(const NavVolume& volume, unsigned char area, float below, rcCompactHeightfield& field) {
  rcContext context(false);
  const float low = volume.Low - below;
  if (volume.Radius > 0) {
    float foot[]{volume.Corners[0].X, low, volume.Corners[0].Z};
    rcMarkCylinderArea(&context, foot, volume.Radius, volume.High - low, area, field);
    return;
  }
  rcMarkConvexPolyArea(&context, &volume.Corners[0].X, 4, low, volume.High, area, field);
}
}  // namespace

void TileMesh::FreePolygons::operator()(rcPolyMesh* mesh) const { rcFreePolyMesh(mesh); }
void TileMesh::FreePolygons::operator()(rcPolyMeshDetail* mesh) const { rcFreePolyMeshDetail(mesh); }

TileMesh::TileMesh(Square at, const NavParts& parts) : _at(at) {
  Build(parts);
  Pack(parts);
}
// Take() empties the other's data, or both destructors would free the same bytes.
TileMesh::TileMesh(TileMesh&& other) noexcept
    : _at(other._at),
      _box(other._box),
      _polygons(std::move(other._polygons)),
      _heights(std::move(other._heights)),
      _data(other.Take()) {}
// After the swap, the other object frees what this one held.
TileMesh& TileMesh::operator=(TileMesh&& other) noexcept {
  std::swap(_at, other._at);
  std::swap(_box, other._box);
  std::swap(_data, other._data);
  std::swap(_polygons, other._polygons);
  std::swap(_heights, other._heights);
  return *this;
}
TileMesh::~TileMesh() { dtFree(_data.Bytes); }

void TileMesh::Build(const NavParts& parts) {
  const float border = BorderCells * Cell;
  const Vec3 corner{float(_at.X) * TileSize - border, 0, float(_at.Z) * TileSize - border};
  // Endless in height, so that X and Z alone decide which pieces count.
  Bounds seen{{corner.X, -Infinity, corner.Z}, {corner.X + SideCells * Cell, Infinity, corner.Z + SideCells * Cell}};
  std::vector<const NavPart::GroundPiece*> pieces;
  float low = Infinity, high = -Infinity;
  for (auto& part : parts)
    for (auto& piece : part->Ground)
      if (piece.Box.Touches(seen)) {
        pieces.push_back(&piece);
        low = std::min(low, piece.Box.Min.Y);
        high = std::max(high, piece.Box.Max.Y);
      }
  if (pieces.empty()) return;
  // Whole cells, so that the heights of neighbours are the same.
  seen.Min.Y = std::floor(low / CellHeight) * CellHeight;
  seen.Max.Y = std::min(high, seen.Min.Y + RC_SPAN_MAX_HEIGHT * CellHeight) + HeightCells * CellHeight;

  rcContext context(false);
  Owned<rcHeightfield, rcFreeHeightField> columns(rcAllocHeightfield());
  if (!rcCreateHeightfield(&context, *columns, SideCells, SideCells, &seen.Min.X, &seen.Max.X, Cell, CellHeight))
    return;
  GroundColumns ground(*columns, SteepestSlope, ToLibrary(NavAreas::Walkable));
  for (auto* piece : pieces) ground.Add(*piece);
  // This filter must come first: it makes low steps walkable again and would undo what the next
  // two remove.
  rcFilterLowHangingWalkableObstacles(&context, ClimbCells, *columns);
  rcFilterLedgeSpans(&context, HeightCells, ClimbCells, *columns);
  rcFilterWalkableLowHeightSpans(&context, HeightCells, *columns);

  Owned<rcCompactHeightfield, rcFreeCompactHeightfield> floors(rcAllocCompactHeightfield());
  if (!rcBuildCompactHeightfield(&context, HeightCells, ClimbCells, *columns, *floors)) return;
  columns = nullptr;
  // Obstacles are cut out before the erosion, so that walkers keep their radius away from them.
  // Areas come after it, as they label ground and need no margin; where they overlap, the later
  // part wins.
  for (auto& part : parts)
    if (part->Is == NavPart::Kind::Obstacle) Mark(part->Volume, RC_NULL_AREA, Climb, *floors);
  rcErodeWalkableArea(&context, RadiusCells, *floors);
  for (auto& part : parts)
    if (part->Is == NavPart::Kind::Area) Mark(part->Volume, ToLibrary(part->Area), CellHeight, *floors);

  if (!rcBuildDistanceField(&context, *floors)) return;
  // Needs the distance field. Cells in the border get no region, so polygons end at the tile's
  // edge although ground beyond it shaped them.
  if (!rcBuildRegions(&context, *floors, BorderCells, SmallestRegion, MergedRegion)) return;
  Owned<rcContourSet, rcFreeContourSet> outlines(rcAllocContourSet());
  if (!rcBuildContours(&context, *floors, 1.3f, int(12 / Cell), *outlines)) return;
  // Kept local until the last step has succeeded, so that Pack never sees half a result.
  decltype(_polygons) polygons(rcAllocPolyMesh());
  decltype(_heights) heights(rcAllocPolyMeshDetail());
  if (!rcBuildPolyMesh(&context, *outlines, DT_VERTS_PER_POLYGON, *polygons) || polygons->npolys == 0) return;
  if (!rcBuildPolyMeshDetail(&context, *polygons, *floors, 6 * Cell, CellHeight, *heights)) return;
  for (int i = 0; i < polygons->npolys; ++i) {
    // Undoes the shift of ToLibrary and gives each area its own bit for query filters: Recast's 3
    // becomes area 2 with flag 4. The flags have 16 bits, so areas must stay below 16.
    --polygons->areas[i];
    polygons->flags[i] = static_cast<unsigned short>(1 << polygons->areas[i]);
  }
  _box = seen;
  _polygons = std::move(polygons);
  _heights = std::move(heights);
}

void TileMesh::Pack(const NavParts& parts) {
  dtFree(std::exchange(_data, {}).Bytes);
  if (!_polygons) return;

  // A wide link is several narrow ones side by side.
  std::vector<Vec3> ends;
  std::vector<unsigned short> flags;
  std::vector<unsigned char> areas, ways;
  for (auto& part : parts) {
    if (part->Is != NavPart::Kind::Link) continue;
    auto& link = part->Way;
    const float width = Length(link.Side) * 2;
    // The middle lane comes first, and stays alone if the link is no wider than twice the Radius.
    for (float side : {0.f, -1.f, 1.f}) {
      if (side != 0 && width <= 2 * Radius) break;
      // Puts the outer lanes Radius inside the edges. If Radius were 0.5, a link 4 wide would have
      // a Side of length 2, scaled by 1 - 1 / 4 to 1.5. The max() avoids a division by 0.
      Vec3 aside = link.Side * (side * (1 - 2 * Radius / std::max(width, 2 * Radius)));
      ends.push_back(link.Start + aside);
      ends.push_back(link.End + aside);
      // The part's area decides which filters let the link through, while its cost is that of
      // LinkCost.
      flags.push_back(static_cast<unsigned short>(1 << part->Area));
      areas.push_back(LinkCost);
      ways.push_back(link.IsTwoWay ? DT_OFFMESH_CON_BIDIR : 0);
    }
  }
  const std::vector<float> radii(areas.size(), 0.5f);

  dtNavMeshCreateParams all{};
  all.verts = _polygons->verts;
  all.vertCount = _polygons->nverts;
  all.polys = _polygons->polys;
  all.polyCount = _polygons->npolys;
  all.polyAreas = _polygons->areas;
  all.polyFlags = _polygons->flags;
  all.nvp = _polygons->nvp;
  all.detailMeshes = _heights->meshes;
  all.detailVerts = _heights->verts;
  all.detailVertsCount = _heights->nverts;
  all.detailTris = _heights->tris;
  all.detailTriCount = _heights->ntris;
  all.offMeshConVerts = ends.empty() ? nullptr : &ends[0].X;
  all.offMeshConRad = radii.data();
  all.offMeshConFlags = flags.data();
  all.offMeshConAreas = areas.data();
  all.offMeshConDir = ways.data();
  // Detour stores the links that start in this tile and skips the others, so the parts may contain
  // links from elsewhere.
  all.offMeshConCount = int(areas.size());
  all.tileX = _at.X;
  all.tileY = _at.Z;
  std::copy_n(_polygons->bmin, 3, all.bmin);
  std::copy_n(_polygons->bmax, 3, all.bmax);
  all.walkableHeight = HeightCells * CellHeight;
  all.walkableRadius = Radius;
  all.walkableClimb = Climb;
  all.cs = Cell;
  all.ch = CellHeight;
  all.buildBvTree = true;
  // Copies what it is given, so the local lists may go. On failure _data stays null.
  dtCreateNavMeshData(&all, &_data.Bytes, &_data.Size);
}
