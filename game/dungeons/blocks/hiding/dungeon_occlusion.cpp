/*
 * Tests boxes against lines of sight, a floor rectangle and rays of light. CoversHero checks the
 * segment from each body sample to the camera. Occludes slides a box along the view down to the
 * floor, wraps the moved corners in a hull and looks for an axis that separates it from the
 * footprint. ShadowCovered follows the light back from a point to the underside of a box. Only the
 * table of body samples outlives a call.
 */
#include "game/dungeons/blocks/hiding/dungeon_occlusion.hpp"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

namespace {
// Whether the line from `from` to `from + way` touches the box or begins inside it.
bool MeetsBox(Vec3 from, Vec3 way, const Bounds& box) {
  // The stretch inside the box, as fractions of `way`, which each axis narrows. From X 0 with a
  // step of 10, a box from 2 to 4 leaves 0.2 to 0.4; if Y then allows only 0.5 to 1, enter exceeds
  // leave and the line misses.
  float enter = 0, leave = 1;
  auto clip = [&](float start, float step, float min, float max) {
    // A line parallel to these faces has no crossing to divide for; it must already lie between
    // them.
    if (step == 0) return start >= min && start <= max;
    const float a = (min - start) / step, b = (max - start) / step;
    enter = std::max(enter, std::min(a, b));
    leave = std::min(leave, std::max(a, b));
    return enter <= leave;
  };
  return clip(from.X, way.X, box.Min.X, box.Max.X) && clip(from.Y, way.Y, box.Min.Y, box.Max.Y) &&
         clip(from.Z, way.Z, box.Min.Z, box.Max.Z);
}

// Positive if b lies to the left of the way from o to a: for (0,0), (1,0), (0,1) it is 1. Zero
// means that all three are in line.
float TurnOf(Vec2 o, Vec2 a, Vec2 b) { return (a.X - o.X) * (b.Y - o.Y) - (a.Y - o.Y) * (b.X - o.X); }

struct Extent {
  float Min = std::numeric_limits<float>::max(), Max = -std::numeric_limits<float>::max();
};
Extent Project(std::span<const Vec2> points, Vec2 axis) {
  Extent extent;
  for (Vec2 point : points) {
    const float at = Dot(point, axis);
    extent.Min = std::min(extent.Min, at);
    extent.Max = std::max(extent.Max, at);
  }
  return extent;
}

std::array<Vec2, 4> CornersOf(const Rect& rect) {
  return {rect.Min, Vec2{rect.Max.X, rect.Min.Y}, rect.Max, Vec2{rect.Min.X, rect.Max.Y}};
}
}  // namespace

const std::array<Vec3, DungeonOcclusion::SampleCount>& DungeonOcclusion::HeroSamples() {
  static const auto samples = [] {
    std::array<Vec3, SampleCount> all;
    auto next = all.begin();
    for (float height : HeroHeights) {
      *next++ = {0, height, 0};
      for (int i = 0; i < 8; ++i) {
        const float angle = float(i) * std::numbers::pi_v<float> / 4;
        *next++ = {HeroRadius * std::cos(angle), height, HeroRadius * std::sin(angle)};
      }
    }
    return all;
  }();
  return samples;
}

bool DungeonOcclusion::CoversHero(const Bounds& part, Vec3 feet, Vec3 camera) {
  return std::ranges::any_of(HeroSamples(), [&](Vec3 sample) {
    const Vec3 from = feet + sample;
    return MeetsBox(from, camera - from, part);
  });
}

bool DungeonOcclusion::Occludes(const Bounds& part, const Rect& footprint, float eyeY, Vec3 viewDirection) {
  constexpr float flattestView = -0.05f;
  // A level or rising view never comes down to the floor, and a nearly level one would shift the
  // corners extremely far.
  if (part.Max.Y <= eyeY || viewDirection.Y > flattestView) return false;

  // The bottom and the top of the box, both moved along the view direction down to the height eyeY.
  std::vector<Vec2> points;
  for (float height : {std::max(part.Min.Y, eyeY) - eyeY, part.Max.Y - eyeY}) {
    // For a view of (0, -0.5, 0.5), a corner 2 above eyeY moves by 0.5 * (2 / 0.5) = 2 along Z.
    const Vec2 shift = Vec2{viewDirection.X, viewDirection.Z} * (height / -viewDirection.Y);
    for (Vec2 corner : CornersOf({{part.Min.X, part.Min.Z}, {part.Max.X, part.Max.Z}}))
      points.push_back(corner + shift);
  }
  return OverlapsRect(ConvexHull(points), footprint);
}

bool DungeonOcclusion::ShadowCovered(Vec3 point, Vec3 lightForward, std::span<const Bounds> casters) {
  constexpr float flattestLight = -0.05f;
  if (lightForward.Y > flattestLight) return false;
  return std::ranges::any_of(casters, [&](const Bounds& caster) {
    if (caster.Min.Y <= point.Y) return false;
    // With light (0.5, -1, 0) and an underside 3 above the point, this is the point moved by
    // (-1.5, 3, 0).
    const Vec3 below = point - lightForward * ((caster.Min.Y - point.Y) / -lightForward.Y);
    return below.X >= caster.Min.X && below.X <= caster.Max.X && below.Z >= caster.Min.Z && below.Z <= caster.Max.Z;
  });
}

std::vector<Vec2> DungeonOcclusion::ConvexHull(std::vector<Vec2>& points) {
  std::ranges::sort(points, {}, [](Vec2 point) { return std::pair(point.X, point.Y); });
  std::vector<Vec2> hull;
  auto addChain = [&](auto&& ordered) {
    const size_t base = hull.size();
    // Each point that makes no left turn removes the one before it, so duplicates and points along
    // an edge go too. `base` protects the finished first chain from the second.
    for (Vec2 point : ordered) {
      while (hull.size() >= base + 2 && TurnOf(hull[hull.size() - 2], hull.back(), point) <= 0) hull.pop_back();
      hull.push_back(point);
    }
    hull.pop_back();  // the next chain begins with it
  };
  addChain(points);
  addChain(std::views::reverse(points));
  return hull;
}

bool DungeonOcclusion::OverlapsRect(std::span<const Vec2> polygon, const Rect& rect) {
  if (polygon.size() < 3) return false;
  const auto corners = CornersOf(rect);
  // Two convex shapes are apart if their projections on some axis are. The rectangle's axes and
  // the normals of the polygon's edges are enough; an overlap up to Epsilon counts as touching.
  auto separates = [&](Vec2 axis) {
    const Extent a = Project(polygon, axis), b = Project(corners, axis);
    return a.Max <= b.Min + Epsilon || b.Max <= a.Min + Epsilon;
  };
  if (separates({1, 0}) || separates({0, 1})) return false;
  for (size_t i = 0; i < polygon.size(); ++i) {
    const Vec2 edge = polygon[(i + 1) % polygon.size()] - polygon[i];
    if (Dot(edge, edge) > Epsilon * Epsilon && separates(Normalized(Vec2{-edge.Y, edge.X}))) return false;
  }
  return true;
}
