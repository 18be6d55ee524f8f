#include "game/combat/projectiles/projectile.hpp"

#include "engine/core/start_up.hpp"
#include "engine/data/types.hpp"
#include "engine/physics/physics.hpp"
#include "engine/render/trail_renderer.hpp"
#include "game/combat/character/character_base.hpp"
#include "game/combat/health/health.hpp"
#include "game/combat/weapons/ranged/line_of_fire.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/props/invisible_wall.hpp"

REGISTER_TYPE(Projectile);

namespace {
// A sweep can't hit what it starts in. So each sweep begins this far back on the path that was flown. Otherwise the
// projectile would pass through a character who has walked into its tip since the last step, or whom that step had only
// just touched.
constexpr float SweepOverlap = 0.15f;
constexpr float LongestFlight = 60;  // seconds: a projectile that hits nothing would fly on for ever
constexpr float WorthIt = 0.3f;      // metres by which another start, goal or radius must be better to be chosen

std::vector<Ref<Projectile>> flying;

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

// Chooses the goal, the start and the radius of the flight.
void Projectile::ShootFromHand(Vec3 velocity, std::optional<Vec3> target) {
  FaceAlong(velocity);
  const Vec3 way = Normalized(velocity), tip = TipPosition(), chest = _owner ? LineOfFire::ChestOf(*_owner) : tip;
  const Vec3 goal = GoalFromHand(way, target, chest);
  const bool startsAtTip = IsTipFree(way, goal, chest);
  const Vec3 start = startsAtTip ? tip : chest;
  _castRadius = startsAtTip ? RadiusThatPasses(goal) : ThinRadius();

  velocity = Normalized(goal - start) * Length(velocity);
  FaceAlong(velocity);
  AlignArrowheadTo(start);
  Shoot(velocity);
}

// Returns the point at which the owner aims, at the target's distance. If a shot from his chest would get farther at
// the target's own height, returns the point at that height: a target right behind a crate shows only his chest.
Vec3 Projectile::GoalFromHand(Vec3 way, std::optional<Vec3> target, Vec3 chest) const {
  constexpr float FarAhead = 10;
  const Vec3 tip = TipPosition();
  if (!target) return tip + way * FarAhead;
  const Vec3 aimed = tip + way * Distance(tip, *target), level{aimed.X, target->Y, aimed.Z};
  const bool seesMore = FallsShortBy(chest, aimed, ThinRadius()) > FallsShortBy(chest, level, ThinRadius()) + WorthIt;
  return seesMore ? level : aimed;
}

// Returns whether the shot can start at the tip. The tip of a staff is far in front of its owner. It may be beyond the
// target, behind a crate over which a shot from his chest would pass, or inside or behind a wall.
bool Projectile::IsTipFree(Vec3 way, Vec3 goal, Vec3 chest) {
  const Vec3 tip = TipPosition();
  const bool isBeyondGoal = Dot(goal - tip, goal - chest) < 0;
  const bool chestSeesMore = FallsShortBy(tip, goal, ThinRadius()) > FallsShortBy(chest, goal, ThinRadius()) + WorthIt;
  return !isBeyondGoal && !chestSeesMore && !FindPathHit(chest, tip + way * _castRadius, ThinRadius());
}

// Returns the projectile's own radius, or ThinRadius if it would otherwise graze something, as a thrown shield would
// graze a post beside its path.
float Projectile::RadiusThatPasses(Vec3 goal) const {
  const Vec3 tip = TipPosition();
  const bool grazes = FallsShortBy(tip, goal, _castRadius) > FallsShortBy(tip, goal, ThinRadius()) + WorthIt;
  return grazes ? ThinRadius() : _castRadius;
}

// Returns how far short of the goal something solid would stop a ball of this radius that starts at `from`. Characters
// don't count, unless the ball starts inside one and so would pass through him.
float Projectile::FallsShortBy(Vec3 from, Vec3 goal, float radius) const {
  static std::vector<CastHit> met;
  const float length = Distance(from, goal);
  if (length < radius) return 0;
  Physics::SweepAll(Shape::Sphere(radius), from, (goal - from) / length, length, met, Layers, Triggers::Ignore);
  float free = length;
  for (const CastHit& hit : met) {
    const Collider& solid = *hit.Collider;
    if (IsOwn(solid) || solid.Find<InvisibleWall>() || (hit.Distance > 0 && solid.FindAbove<CharacterBase>())) continue;
    free = std::min(free, hit.Distance);
  }
  return length - free;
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
    hit = FindPathHit(fromTip, TipPosition(), _castRadius);
    // Moves the projectile back to where it touched. Otherwise its debris and its blast would be behind the wall that
    // stopped it.
    if (hit) AlignArrowheadTo(fromTip + Normalized(TipPosition() - fromTip) * hit->Distance);
  }
  if (hit)
    HitObject({hit->Collider, hit->Point, hit->Normal});
  else if (_flightTime > LongestFlight)
    Object().Destroy();
}

std::optional<CastHit> Projectile::FindPathHit(Vec3 from, Vec3 to, float radius) {
  const float length = Distance(from, to);
  if (length <= 0) return std::nullopt;
  static std::vector<CastHit> met;
  Physics::SweepAll(Shape::Sphere(radius), from, (to - from) / length, length, met, Layers, Triggers::Include);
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
