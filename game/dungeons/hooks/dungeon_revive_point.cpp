/*
 * Tests whether a body could stand at a point, and picks a point for the revival in two steps.
 * Choose goes through the hero's recent points with the tests it is given; Confirm checks the
 * result with a stricter test and falls back step by step. NearbyUsable searches the surroundings
 * when no known point will do.
 */
#include "game/dungeons/hooks/dungeon_revive_point.hpp"

#include "engine/navigation/nav.hpp"
#include "game/dungeons/hooks/dungeon_nav_areas.hpp"

namespace DungeonRevivePoint {
namespace {
constexpr float BodyBottom = 0.2f, BodyTop = 1.6f, BodyRadius = 0.35f, CeilingSearch = 30;
constexpr float GroundProbeHeight = 0.5f, GroundProbeLength = 2.5f;
constexpr float OnNavMeshReach = 0.3f, NearbySearch = 4, NearbyStep = 1;
constexpr int NearbyDirections = 12;

Point OnNavMesh(Vec3 point, float reach) { return Nav::Nearest(point, reach, DungeonNavAreas::Ground()); }

bool BodyTouches(Vec3 point, std::string_view layer) {
  return Physics::Touches(Shape::Capsule(Vec3::Up * BodyBottom, Vec3::Up * BodyTop, BodyRadius), point,
                          Layers::Mask({layer}), Triggers::Include);
}
}  // namespace

bool IsGrounded(Vec3 point) {
  // Starts 0.5 metres above the point, so ground up to 2 metres below it counts, as does ground
  // slightly above it.
  return Physics::Ray(point + Vec3::Up * GroundProbeHeight, -Vec3::Up, GroundProbeLength, Layers::DefaultQuery,
                      Triggers::Ignore)
      .has_value();
}

bool IsDry(Vec3 point) {
  if (Zones.Any(point)) return false;
  // The ray finds a water surface high overhead, which the capsule wouldn't touch.
  const bool isWet = BodyTouches(point, "Water") || Physics::Ray(point + Vec3::Up * BodyBottom, Vec3::Up, CeilingSearch,
                                                                 Layers::Mask({"Water"}), Triggers::Include);
  // An excluder cancels water, but not a zone, which has already been refused above.
  return !isWet || BodyTouches(point, "WaterExcluder");
}

bool IsGroundedAndDry(Vec3 point) { return IsGrounded(point) && IsDry(point); }
bool IsUsable(Vec3 point) { return OnNavMesh(point, OnNavMeshReach) && IsGroundedAndDry(point); }

Point NearbyUsable(Vec3 around) {
  if (const Point nearest = OnNavMesh(around, NearbySearch); nearest && IsGroundedAndDry(*nearest)) return nearest;
  Point best;
  // Searches rings of 1, 2, 3 and 4 metres, and stops after the first ring with a usable point.
  for (float radius = NearbyStep; radius <= NearbySearch && !best; radius += NearbyStep)
    for (int i = 0; i < NearbyDirections; ++i) {
      const Vec3 way = Quat::AngleAxis(360.f * float(i) / NearbyDirections, Vec3::Up) * Vec3::Forward;
      const Point found = OnNavMesh(around + way * radius, NearbyStep);
      // A point found from the outer ring can lie up to 5 metres away, beyond the search range.
      if (!found || Distance(*found, around) > NearbySearch) continue;
      // Compares distances first, which spares the physics queries for points that couldn't win.
      if ((!best || Distance(*found, around) < Distance(*best, around)) && IsGroundedAndDry(*found)) best = found;
    }
  return best;
}

Point Choose(std::span<const Vec3> newestFirst, Test grounded, Test dry, Point lastDry, Point spawn,
             Point lastNavMesh) {
  bool hasWaded = false;
  for (Vec3 point : newestFirst) {
    if (!grounded(point)) continue;
    if (dry(point)) return point;
    hasWaded = true;
  }
  // The last dry point is used only if some recent point was grounded but wet. Without any
  // grounded point, the spawn comes first, then the last point on the navigation mesh.
  return hasWaded && lastDry ? lastDry : spawn ? spawn : lastNavMesh;
}

Point Confirm(Point chosen, std::span<const Vec3> newestFirst, Point lastDry, Test usable,
              FunctionRef<Point(Vec3)> nearbyUsable, Point spawn) {
  if (chosen && usable(*chosen)) return chosen;
  for (Vec3 point : newestFirst)
    if (usable(point)) return point;
  if (lastDry && usable(*lastDry)) return lastDry;
  // Searches around the chosen point if there is one, else around the newest, else around the last
  // dry one.
  const Point anchor = chosen ? chosen : !newestFirst.empty() ? newestFirst.front() : lastDry;
  if (const Point nearby = anchor ? nearbyUsable(*anchor) : std::nullopt) return nearby;
  // The spawn is returned untested, as the last resort.
  return spawn ? spawn : chosen;
}
}  // namespace DungeonRevivePoint
