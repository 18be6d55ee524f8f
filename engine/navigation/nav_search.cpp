/*
 * Finds the point on the ground that is closest to a given one, among the areas that a mask
 * allows.
 */
#include "engine/navigation/nav_search.hpp"

#include <recastnavigation/DetourNavMesh.h>

#include "engine/navigation/tile_builder.hpp"

dtQueryFilter NavSearch::Filter(AreaMask areas) {
  dtQueryFilter filter;
  // Detour's flags have 16 bits, one for each area that NavAreas::Most permits.
  filter.setIncludeFlags(static_cast<unsigned short>(areas.Bits));
  filter.setAreaCost(NavGrid::LinkCost, 1.5f);  // so that agents prefer to walk
  return filter;
}

NavPoint NavSearch::Nearest(dtNavMeshQuery& query, Vec3 point, Vec3 reach, const dtQueryFilter& filter) {
  struct Found final : dtPolyQuery {
    dtNavMeshQuery& Query;
    Vec3 From;
    NavPoint Best;
    // Detour may hand over the polygons in several batches, so the best result is kept between
    // calls.
    float Distance = Infinity;  // squared
    Found(dtNavMeshQuery& query, Vec3 from) : Query(query), From(from) {}
    void process(const dtMeshTile*, dtPoly** polygons, dtPolyRef* refs, int count) override {
      for (int i = 0; i < count; ++i) {
        // Links are polygons too, but not ground to stand on.
        if (polygons[i]->getType() != DT_POLYTYPE_GROUND) continue;
        Vec3 nearest;
        if (dtStatusFailed(Query.closestPointOnPoly(refs[i], &From.X, &nearest.X, nullptr))) continue;
        if (float distance = LengthSquared(nearest - From); distance < Distance) {
          Distance = distance;
          Best = {refs[i], nearest};
        }
      }
    }
  } found(query, point);
  // If the point isn't finite or nothing is within reach, the result stays a default NavPoint.
  if (IsFinite(point)) query.queryPolygons(&point.X, &reach.X, &filter, &found);
  return found.Best;
}
