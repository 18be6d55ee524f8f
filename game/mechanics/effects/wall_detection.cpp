/*
 * Looks for a wall by sweeping the enemy's capsule, and for ground by a row of downward rays.
 * TryFind() sizes the capsule from the controller and leaves the choice of hits to Cast::Along().
 * If that reports a slope but no wall, TryFind() sweeps again with single spheres at several
 * heights. HasGroundAlong() needs no wall, while RisesTo() checks the hit that TryFind() has
 * returned.
 */
#include "game/mechanics/effects/wall_detection.hpp"

namespace {
constexpr float CastRadiusShare = 0.9f;  // of the body's radius, so that the cast doesn't start inside a wall
constexpr float GroundProbeSpacing = 0.25f, GroundProbeLift = 0.2f;
constexpr float WallFaceTolerance = 0.3f;  // beyond the body's radius

struct Found {
  std::optional<CastHit> Wall;
  bool IsSloped = false;  // the cast met a surface that is no wall
};

struct Cast {
  const AI& Enemy;
  Vec3 Direction;
  float Reach;
  LayerMask Layers;
  float MaxWallNormalY;

  Found Along(Vec3 bottom, Vec3 top, float radius) const;
};

bool IsOwn(const AI& enemy, const CastHit& hit) { return hit.Collider && hit.Collider->Tf().IsUnder(enemy.Tf()); }

bool IsNearer(const std::optional<CastHit>& hit, const std::optional<CastHit>& than) {
  return hit && (!than || hit->Distance < than->Distance);
}

Found Cast::Along(Vec3 bottom, Vec3 top, float radius) const {
  static std::vector<CastHit> hits;
  const Vec3 middle = (bottom + top) / 2;
  const Shape body = Shape::Capsule(bottom - middle, top - middle, radius);
  Physics::SweepAll(body, {middle, {}}, Direction, Reach, hits, Layers, Triggers::Ignore);
  Found found;
  for (const CastHit& hit : hits) {
    // At distance 0 the body already touches the collider at the start, so there is no way left to
    // a face ahead.
    if (hit.Distance <= 0 || IsOwn(Enemy, hit)) continue;
    if (std::abs(hit.Normal.Y) > MaxWallNormalY) {
      found.IsSloped = true;
    } else if (IsNearer(hit, found.Wall)) {
      found.Wall = hit;
    }
  }
  return found;
}
}  // namespace

std::optional<CastHit> WallDetection::TryFind(Ref<AI> enemy, Vec3 direction, float distance, LayerMask layers,
                                              float maxWallNormalY) {
  const Ref<CharacterController> body = enemy ? enemy->Controller() : nullptr;
  if (!body) return std::nullopt;
  const Vec3 size = body->Tf().Scale(), center = body->Tf().ToWorld(body->Center());
  const float wide = std::max(size.X, size.Z), radius = wide * body->Radius(), castRadius = CastRadiusShare * radius;
  const float half = size.Y * body->Height() * 0.5f - castRadius;
  const Vec3 top = center + Vec3::Up * std::max(half, 0.f);
  // Lifts the cast over steps that the controller can climb. With the centre at 1 m, a height of
  // 2, a radius of 0.5 and a step of 0.3, `half` is 0.55 and the bottom 0.75, so the lowest point
  // of the cast is at 0.3 m.
  const float overSteps = center.Y - half + size.Y * body->StepOffset();
  const Vec3 bottom{center.X, std::min(overSteps, top.Y), center.Z};

  // Adds what the narrower cast lacks, so that `distance` counts from the body's surface: 0.05 m
  // at a radius of 0.5, plus the skin.
  const float reach = radius - castRadius + wide * body->SkinWidth() + distance;
  const Cast cast{*enemy, direction, reach, layers, maxWallNormalY};
  const Found found = cast.Along(bottom, top, castRadius);
  if (found.Wall || !found.IsSloped) return found.Wall;

  // A slope at the enemy's feet may hide the wall above it, so each height is tried separately.
  std::optional<CastHit> nearest;
  // In the example above, 0.8 / 0.45 rounds up to 2, so three spheres sweep at 0.75, 1.15 and 1.55
  // m.
  const int count = std::max(CeilToInt(Distance(top, bottom) / castRadius), 1);
  for (int i = 0; i <= count; ++i) {
    const Vec3 at = Lerp(bottom, top, float(i) / float(count));
    const Found part = cast.Along(at, at, castRadius);
    if (IsNearer(part.Wall, nearest)) nearest = part.Wall;
  }
  return nearest;
}

std::optional<float> WallDetection::HasGroundAlong(Ref<AI> enemy, Vec3 direction, float distance, LayerMask layers,
                                                   float maxStep) {
  if (!enemy) return std::nullopt;
  const Vec3 from = enemy->Tf().Position();
  float level = from.Y;
  // Rounding up keeps the probes within the spacing: 1.1 m gives five of them, 0.22 m apart.
  const int count = std::max(CeilToInt(distance / GroundProbeSpacing), 1);
  for (int i = 1; i <= count; ++i) {
    Vec3 above = from + Flat(direction) * (float(i) * distance / float(count));
    above.Y = level + maxStep + GroundProbeLift;
    // Covers just the allowed steps: with a `maxStep` of 0.3, the ray runs from 0.5 m above the
    // last level to 0.3 m below it.
    const auto ground = Physics::Ray(above, -Vec3::Up, 2 * maxStep + GroundProbeLift, layers, Triggers::Ignore);
    if (!ground || IsOwn(*enemy, *ground) || std::abs(ground->Point.Y - level) > maxStep) return std::nullopt;
    // The next probe is compared with this one, so a gentle slope may climb more than `maxStep` in
    // total.
    level = ground->Point.Y;
  }
  return level;
}

bool WallDetection::RisesTo(Ref<AI> enemy, Vec3 direction, const CastHit& wall, float y, LayerMask layers) {
  if (!enemy || !enemy->Controller()) return false;
  // At a radius of 0.5, the ray starts 0.8 m before the wall's point and ends 0.8 m behind it, so
  // a face that leans a little is still met.
  const float before = enemy->ControllerRadius() + WallFaceTolerance;
  const Vec3 from = Vec3{wall.Point.X, y, wall.Point.Z} - direction * before;
  const auto met = Physics::Ray(from, direction, 2 * before, layers, Triggers::Ignore);
  return met && !IsOwn(*enemy, *met);
}
