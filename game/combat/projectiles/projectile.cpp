#include "game/combat/projectiles/projectile.hpp"

#include "engine/core/start_up.hpp"
#include "engine/data/types.hpp"
#include "engine/physics/physics.hpp"
#include "engine/render/trail_renderer.hpp"
#include "game/combat/character/character_base.hpp"
#include "game/combat/character/wall_between.hpp"
#include "game/combat/health/health.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/props/invisible_wall.hpp"

REGISTER_TYPE(Projectile);

namespace {
// A sweep can't hit what it starts in. So each begins this far back on the way that was flown: else who has walked into
// the tip since the last step, or was just touched at its end, would be passed through.
constexpr float SweepOverlap = 0.15f;
constexpr float LongestFlight = 60;  // seconds: what has missed the world would fall for ever

std::vector<Ref<Projectile>> flying;

Vec3 ChestOf(const SceneObject& shooter) {
  const auto body = shooter.Find<Collider>();
  if (!body || !body->Enabled()) return shooter.Tf().Position() + Vec3::Up;
  const Bounds bounds = body->WorldBounds();
  return bounds.Center() + Vec3::Up * (bounds.Size().Y / 4);
}

bool IsDeadBody(const Collider& met) {
  const Ref<Health> health = met.FindAbove<Health>();
  return health && !health->IsAlive() && met.FindAbove<CharacterBase>();
}
}  // namespace
START_UP(ResetStatics, [] { flying.clear(); });

std::span<const Ref<Projectile>> Projectile::Flying() { return flying; }

void Projectile::Describe(Fields& f) {
  f("point", _point);
  f("lookToVelocity", LookToVelocity);
  f("castRadius", _castRadius);
  f("gravityScale", GravityScale);
  f("hitSfx", _hitSfx);
  f("hitVfx", _hitVfx);
  f("blockedSfx", _blockedSfx);
  f("blockedVfx", _blockedVfx);
}

void Projectile::OnCreated() {
  SetEnabled(false);
  DisableTrail();
}

void Projectile::OnEnabled() { flying.push_back(this); }
void Projectile::OnDisabled() { std::erase(flying, Ref<Projectile>(this)); }

void Projectile::DisableTrail() {
  if (auto trail = FindBelow<TrailRenderer>()) trail->SetEnabled(false);
}

void Projectile::Shoot(Vec3 velocity) {
  Velocity = velocity;
  Tf().SetParent(nullptr);
  SetEnabled(true);
  _trailEnd.Cancel();
  if (auto trail = FindBelow<TrailRenderer>()) trail->SetEnabled(true);
  FaceAlong(Velocity);
  if (HasShape()) _shape.RememberLaunchOverlaps(Tf(), Layers);
  Launched.RaiseGuarded();
}

// The tip of a staff is far before him: it may be in a wall at his side, beyond one before him, or behind a crate over
// which he looks.
void Projectile::ShootFromHand(Vec3 velocity, std::optional<Vec3> target) {
  constexpr float FarAhead = 10;
  constexpr float Thinnest = 0.1f;
  FaceAlong(velocity);
  const Vec3 tip = TipPosition(), way = Normalized(velocity), chest = _owner ? ChestOf(*_owner) : tip;
  const Vec3 goal = tip + way * (target ? Distance(tip, *target) : FarAhead);
  const bool seesMore = target && IsWallBetween(tip, goal, Thinnest) && !IsWallBetween(chest, goal, Thinnest);
  const float radius = std::exchange(_castRadius, std::min(_castRadius, Thinnest));
  if (seesMore || FindPathHit(chest, tip + way * radius)) {
    velocity = Normalized(goal - chest) * Length(velocity);
    FaceAlong(velocity);
    AlignArrowheadTo(chest);
  } else if (!Touches(tip, radius)) {  // else a shield would start in the wall before him, and pass it
    _castRadius = radius;
  }
  Shoot(velocity);
}

bool Projectile::Touches(Vec3 place, float radius) const {
  static std::vector<Ref<Collider>> touched;
  Physics::Overlap(Shape::Sphere(radius), {place}, touched, Layers, Triggers::Ignore);
  return std::ranges::any_of(touched, [this](Ref<Collider> one) { return !IsOwn(*one); });
}

void Projectile::FaceAlong(Vec3 way) {
  if (LookToVelocity) Tf().SetRotation(Quat::Look(way));
}

void Projectile::Step(float deltaTime) {
  Transform& root = Tf();
  const Vec3 fromTip = TipPosition() - ClampLength(Velocity * _flightTime, SweepOverlap);
  ProjectileShape::Motion motion{.FromCenter = root.ToWorld(SpinCenter), .FromRotation = root.Rotation()};

  const Quat facing = LookToVelocity ? Quat::Look(Velocity) : motion.FromRotation;
  _flightTime += deltaTime;
  Velocity += Physics::Gravity() * (deltaTime * GravityScale);
  root.SetPose(root.Position() + Velocity * deltaTime, facing);

  motion.ToCenter = root.ToWorld(SpinCenter);
  motion.Turn = ToDegrees(Length(AngularVelocity)) * deltaTime;
  if (motion.Turn > 0) {
    motion.Axis = Normalized(AngularVelocity);
    const Quat spin = Quat::AngleAxis(motion.Turn, motion.Axis);
    root.SetPose(motion.ToCenter + spin * (root.Position() - motion.ToCenter), Normalized(spin * facing));
  }

  std::optional<CastHit> hit;
  if (HasShape()) {
    motion.Pivot = root.DirectionToLocal(motion.ToCenter - root.Position());
    if (auto contact = _shape.FindHit(motion, Layers, [this](const CastHit& met) { return Judge(met); })) {
      root.SetPose(contact->Root.Position, contact->Root.Rotation);
      _struckWith = contact->Own;
      hit = contact->Hit;
    }
  } else {
    hit = FindPathHit(fromTip, TipPosition());
    // Back to where it touched: else its debris, sparks and blast would be behind the wall that stopped it.
    if (hit) AlignArrowheadTo(fromTip + Normalized(TipPosition() - fromTip) * hit->Distance);
  }
  if (hit)
    HitObject({hit->Collider, hit->Point, hit->Normal});
  else if (_flightTime > LongestFlight)
    Object().Destroy();
}

std::optional<CastHit> Projectile::FindPathHit(Vec3 from, Vec3 to) {
  const float length = Distance(from, to);
  if (length <= 0) return std::nullopt;
  static std::vector<CastHit> met;
  Physics::SweepAll(Shape::Sphere(_castRadius), from, (to - from) / length, length, met, Layers, Triggers::Include);
  SortByDistance(met);
  for (const CastHit& hit : met) {
    const auto verdict = Judge(hit);
    if (verdict == ProjectileShape::Verdict::Take) return hit;
    if (verdict == ProjectileShape::Verdict::StopHere) break;
  }
  return std::nullopt;
}

ProjectileShape::Verdict Projectile::Judge(const CastHit& hit) {
  using enum ProjectileShape::Verdict;
  if (hit.Distance <= 0 || !hit.Collider || Contains(_hits, hit.Collider)) return Skip;
  const Collider& met = *hit.Collider;
  if (IsOwn(met) || IsDodgedBy(met.Object()) || met.Find<InvisibleWall>() || IsDeadBody(met)) return Skip;
  if (auto judge = met.FindAbove<IProjectileHitValidationSource>(); judge && !judge->ValidateHit(*this, hit))
    return StopHere;
  if (!met.IsTrigger()) return Take;
  _hits.push_back(hit.Collider);
  return Skip;
}

bool Projectile::IsDodgedBy(const SceneObject& target) const {
  return _dodgedBy && target.Tf().IsUnder(_dodgedBy->Tf());
}
bool Projectile::IsOwn(const Collider& collider) const { return _owner && collider.Tf().IsUnder(_owner->Tf()); }

void Projectile::IgnoreFromNowOn(Ref<Collider> collider) {
  if (collider) AddUnique(_hits, collider);
}
