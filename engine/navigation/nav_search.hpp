// What agents and queries share: searches with the Detour library.
#pragma once
#include <recastnavigation/DetourNavMeshQuery.h>

#include "engine/math/bounds.hpp"
#include "engine/navigation/nav_areas.hpp"

struct NavPoint {
  dtPolyRef Polygon = 0;  // 0 if nothing was found
  Vec3 Position;
  explicit operator bool() const { return Polygon; }
};

namespace NavSearch {
inline constexpr int LongestPath = 256;  // in polygons

dtQueryFilter Filter(AreaMask areas);

// The nearest point of all polygons whose bounding boxes come within `reach` along each axis. It may be farther away.
NavPoint Nearest(dtNavMeshQuery& query, Vec3 point, Vec3 reach, const dtQueryFilter& filter);

// Nearest for something that stands on the mesh, or a little beside, above or below it.
inline NavPoint Under(dtNavMeshQuery& query, Vec3 point, const dtQueryFilter& filter) {
  return Nearest(query, point, {1, 4, 1}, filter);
}
}  // namespace NavSearch
