#include "game/combat/projectiles/projectile_shape.hpp"

#include "engine/physics/physics.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/core/stable_sort.hpp"

struct ProjectileShape::ShapeHit {
  CastHit Hit;
  float Fraction;  // how far along its path the part is when it touches, from 0 to 1
  Ref<Collider> Own;
};

namespace {
constexpr float ShortestSweep = 1e-5f, DistanceFromInside = 1e-4f;

Shape CapsuleOf(const CapsuleCollider& capsule, Vec3 scale) {
  const Vec3 along = capsule.Direction() == CapsuleAxis::X   ? Vec3::Right
                     : capsule.Direction() == CapsuleAxis::Y ? Vec3::Up
                                                             : Vec3::Forward;
  const Vec3 across = scale * (Vec3::One - along);
  const float radius = capsule.Radius() * std::max({across.X, across.Y, across.Z});
  const Vec3 end = along * std::max(capsule.Height() * Dot(scale, along) / 2 - radius, 0.f);
  return Shape::Capsule(-end, end, radius);
}

struct Measured {
  Shape Solid;
  Vec3 Center;
};
std::optional<Measured> Measure(const Collider& collider) {
  const Vec3 scale = Max(collider.Tf().Scale(), -collider.Tf().Scale());
  if (auto* box = As<const BoxCollider>(&collider)) return Measured{Shape::Box(scale * box->Size() / 2), box->Center()};
  if (auto* sphere = As<const SphereCollider>(&collider))
    return Measured{Shape::Sphere(std::max({scale.X, scale.Y, scale.Z}) * sphere->Radius()), sphere->Center()};
  if (auto* capsule = As<const CapsuleCollider>(&collider))
    return Measured{CapsuleOf(*capsule, scale), capsule->Center()};
  return std::nullopt;
}
}  // namespace

void SortByDistance(std::span<CastHit> hits) { StableSortBy(hits, &CastHit::Distance); }

Pose ProjectileShape::Motion::PoseAt(float t) const {
  const Quat rotation = Quat::AngleAxis(Turn * t, Axis) * FromRotation;
  return {Lerp(FromCenter, ToCenter, t) - rotation * Pivot, rotation};
}

void ProjectileShape::Set(const Transform& root, std::span<const Ref<Collider>> colliders) {
  _parts.clear();
  const Pose fromWorld = Inverse(Pose(root.Position(), root.Rotation()));
  for (auto collider : colliders) {
    if (const auto part = collider ? Measure(*collider) : std::nullopt) {
      const Pose inWorld(collider->Tf().ToWorld(part->Center), collider->Tf().Rotation());
      _parts.push_back({collider, part->Solid, fromWorld * inWorld});
    }
  }
}

void ProjectileShape::RememberLaunchOverlaps(const Transform& root, LayerMask layers) {
  _launchOverlaps.clear();
  std::vector<Ref<Collider>> touched;
  for (const ShapePart& part : _parts) {
    Physics::Overlap(part.Solid, Pose(root.Position(), root.Rotation()) * part.Offset, touched, layers,
                     Triggers::Include);
    for (auto collider : touched) AddUnique(_launchOverlaps, collider);
  }
}

std::optional<ProjectileShape::Contact> ProjectileShape::FindHit(const Motion& motion, LayerMask layers,
                                                                 FunctionRef<Verdict(const CastHit&)> judge) const {
  static std::vector<ShapeHit> found;
  const int casts = std::clamp(CeilToInt(motion.Turn / MaxShapeTurnPerCast), 1, MaxShapeCastsPerStep);
  for (int cast = 0; cast < casts; ++cast) {
    const float from = float(cast) / float(casts), to = float(cast + 1) / float(casts);
    const Pose start = motion.PoseAt(from), end = motion.PoseAt(to);
    found.clear();
    for (const ShapePart& part : _parts) CastPart(part, start, end, layers, found);
    StableSortBy(found, &ShapeHit::Fraction);

    for (const ShapeHit& candidate : found) {
      const Verdict verdict = judge(candidate.Hit);
      if (verdict == Verdict::StopHere) return std::nullopt;
      if (verdict == Verdict::Take)
        return Contact{candidate.Hit, motion.PoseAt(Lerp(from, to, candidate.Fraction)), candidate.Own};
    }
  }
  return std::nullopt;
}

void ProjectileShape::CastPart(const ShapePart& part, const Pose& start, const Pose& end, LayerMask layers,
                               std::vector<ShapeHit>& found) const {
  const Pose from = start * part.Offset;
  const Vec3 way = end * part.Offset.Position - from.Position;
  const float length = Length(way);
  if (length <= ShortestSweep) return;

  static std::vector<CastHit> hits;
  Physics::SweepAll(part.Solid, from, way / length, length, hits, layers, Triggers::Include);
  for (CastHit hit : hits) {
    if (std::ranges::count(_parts, hit.Collider, &ShapePart::Collider) > 0) continue;  // the projectile's own collider
    if (hit.Distance <= 0) {  // the part starts inside: it has turned since the last cast, or the collider has moved
      if (Contains(_launchOverlaps, hit.Collider)) continue;
      hit.Point = hit.Collider->ClosestPoint(from.Position);
      const Vec3 outwards = Normalized(from.Position - hit.Point);
      hit.Normal = outwards == Vec3::Zero ? -way / length : outwards;
      hit.Distance = DistanceFromInside;
    }
    found.push_back({hit, hit.Distance / length, part.Collider});
  }
}
