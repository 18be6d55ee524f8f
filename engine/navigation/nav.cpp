/*
 * Answers single questions about the walkable mesh through Detour, keeping no path state between
 * calls. BlockedAt and FindPath first look for the polygon under a point, since Detour starts from
 * polygons, and give up early if there is none.
 */
#include "engine/navigation/nav.hpp"

#include "engine/navigation/nav_mesh.hpp"
#include "engine/navigation/nav_search.hpp"

using namespace NavSearch;

float NavPath::Length() const {
  float length = 0;
  for (size_t i = 1; i < Corners.size(); ++i) length += Distance(Corners[i - 1], Corners[i]);
  return length;
}

std::optional<Vec3> Nav::Nearest(Vec3 point, float maxDistance, AreaMask areas) {
  auto found = NavSearch::Nearest(NavMesh::Get().Query(), point, Vec3::One * maxDistance, Filter(areas));
  // The search is limited along each axis separately, so a point it finds can be up to 1.73 times
  // too far away.
  if (!found || Distance(found.Position, point) > maxDistance) return std::nullopt;
  return found.Position;
}

std::optional<Vec3> Nav::BlockedAt(Vec3 from, Vec3 to, AreaMask areas) {
  auto& query = NavMesh::Get().Query();
  auto filter = Filter(areas);
  auto start = Under(query, from, filter);
  if (!start) return from;
  float part = 0;
  dtPolyRef passed[LongestPath];
  int count = 0;
  query.raycast(start.Polygon, &start.Position.X, &to.X, &filter, &part, nullptr, passed, &count, LongestPath);
  // Detour sets a huge fraction if the ray meets no wall, and otherwise the part of the way before
  // it.
  if (part > 1) return std::nullopt;
  Vec3 end = start.Position + (to - start.Position) * part;
  // The ray ignores height, so the last polygon it passed supplies it.
  if (count > 0) query.getPolyHeight(passed[count - 1], &end.X, &end.Y);
  return end;
}

PathStatus Nav::FindPath(Vec3 from, Vec3 to, AreaMask areas, NavPath& path) {
  path.Corners.clear();
  path.Status = PathStatus::None;
  auto& query = NavMesh::Get().Query();
  auto filter = Filter(areas);
  auto start = Under(query, from, filter), end = Under(query, to, filter);
  if (!start || !end) return path.Status;
  dtPolyRef polygons[LongestPath];
  int count = 0;
  query.findPath(start.Polygon, end.Polygon, &start.Position.X, &end.Position.X, &filter, polygons, &count,
                 LongestPath);
  if (count == 0) return path.Status;
  path.Status = polygons[count - 1] == end.Polygon ? PathStatus::Complete : PathStatus::Partial;
  // Replaces the end by the nearest point of the last polygon reached.
  if (path.Status == PathStatus::Partial)
    query.closestPointOnPoly(polygons[count - 1], &end.Position.X, &end.Position.X, nullptr);
  // Detour writes straight into the vector, which therefore needs its full size first.
  path.Corners.resize(LongestPath);
  query.findStraightPath(&start.Position.X, &end.Position.X, polygons, count, &path.Corners[0].X, nullptr, nullptr,
                         &count, LongestPath);
  path.Corners.resize(size_t(count));
  return path.Status;
}

Task<> Nav::Prepare(Scene& scene) { return NavMesh::Prepare(scene); }
