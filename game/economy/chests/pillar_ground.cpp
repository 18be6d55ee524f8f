/*
 * Finds a place beside a pillar for loot thrown from its top, and tells whether a piece lies out
 * of reach. The constructor measures the pillar's solid colliders once, and LaunchPoint and
 * FindLanding work from these bounds, so they don't follow a pillar that moves later. The rays
 * meet only layers that collide with loot, and ignore triggers.
 */
#include "game/economy/chests/pillar_ground.hpp"

#include "engine/physics/physics.hpp"
#include "engine/physics/rigid_body.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

namespace {
constexpr float LaunchClearance = 1;
constexpr float LandingGap = 1.5f, LandingMinDrop = 1.5f, LandingSearchDepth = 10, LandingMinNormalY = 0.7f;
constexpr int LandingDirections = 12;
constexpr float ReachHeight = 0.6f;  // ground this far below a point still counts as under it
constexpr float ProbeRadius = 1.2f, ProbeLift = 0.25f;
constexpr int Probes = 8, ProbesBelowOnNarrowTop = 6;

Vec3 DirectionToPlayer(Vec3 from) {
  constexpr float LeastSquared = 0.01f;
  if (!Facade::Player) return Vec3::Forward;
  Vec3 way = Facade::Player->Tf().Position() - from;
  way.Y = 0;
  return Dot(way, way) > LeastSquared ? Normalized(way) : Vec3::Forward;
}
}  // namespace

PillarGround::PillarGround(SceneObject& pillar, int lootLayer)
    : _pillarObject(&pillar), _dropMask(Layers::Colliding(lootLayer)) {
  for (auto collider : pillar.FindAllBelow<Collider>()) {
    const bool stopsLoot = collider->Enabled() && !collider->IsTrigger() && _dropMask.Has(collider->Object().Layer());
    // Colliders with a rigid body don't count towards the bounds. If none counts, _pillar stays
    // empty.
    if (stopsLoot && !collider->Body()) _pillar = _pillar.value_or(Bounds::Nothing()).With(collider->WorldBounds());
  }
}

// With the pillar's top at 6, loot at 6.5 starts at 7, while loot at 8 keeps its height.
Vec3 PillarGround::LaunchPoint(Vec3 lootPosition) const {
  if (!_pillar) return lootPosition;
  return {_pillar->Center().X, std::max(lootPosition.Y, _pillar->Max.Y + LaunchClearance), _pillar->Center().Z};
}

std::optional<Vec3> PillarGround::FindLanding(Vec3 launchPoint) const {
  const float reach = LandingGap + (_pillar ? std::max(_pillar->Extents().X, _pillar->Extents().Z) : 0);
  const Vec3 towardsHero = DirectionToPlayer(launchPoint);
  for (int turn = 0; turn < LandingDirections; ++turn) {
    // Steps of 30 degrees: turns 0, 1, 2 and 3 give 0, 30, -30 and 60, and turn 11 gives 180, so
    // the side away from the hero comes last.
    const int steps = turn % 2 == 1 ? (turn + 1) / 2 : -turn / 2;  // right and left alternately
    const Vec3 way = Quat::AngleAxis(float(steps) * 360 / LandingDirections, Vec3::Up) * towardsHero;
    const auto ground = Below(launchPoint + way * reach, LandingSearchDepth);
    if (ground && IsLanding(*ground, launchPoint)) return ground->Point;
  }
  return std::nullopt;
}

bool PillarGround::IsLanding(const CastHit& ground, Vec3 launchPoint) const {
  // A normal of 0.7 allows slopes up to about 45 degrees. From a launch at 7 the ground may be at
  // 5.5 at most.
  if (ground.Normal.Y < LandingMinNormalY || ground.Point.Y > launchPoint.Y - LandingMinDrop) return false;
  if (IsPillar(*ground.Collider)) return false;
  const Vec3 flight = ground.Point + Vec3::Up * SurfaceLift - launchPoint;
  if (Physics::Ray(launchPoint, Normalized(flight), Length(flight), _dropMask, Triggers::Ignore)) return false;
  return !IsOnNarrowTop(ground.Point);
}

bool PillarGround::IsStuck(const RigidBody& body) const {
  // The ray starts 0.25 above the centre of mass and ends 0.6 below it. Without a hit the piece
  // counts as in the air, not as stuck.
  const auto ground = Below(body.CenterOfMass() + Vec3::Up * ProbeLift, ProbeLift + ReachHeight);
  return ground && (IsPillar(*ground->Collider) || IsOnNarrowTop(ground->Point));
}

// Casts 8 rays down from a circle around the point. On a thin beam 2 of them can hit and 6 miss,
// so it is narrow; at the straight edge of a wide floor about 4 miss, which still passes.
bool PillarGround::IsOnNarrowTop(Vec3 point) const {
  int inTheAir = 0;
  for (int probe = 0; probe < Probes; ++probe) {
    const float angle = float(probe) * 2 * Pi / Probes;
    const Vec3 from = point + Vec3{std::cos(angle) * ProbeRadius, ProbeLift, std::sin(angle) * ProbeRadius};
    if (!Below(from, ProbeLift + ReachHeight)) ++inTheAir;
  }
  return inTheAir >= ProbesBelowOnNarrowTop;
}

bool PillarGround::IsPillar(const Collider& collider) const { return collider.Tf().IsUnder(_pillarObject->Tf()); }

std::optional<CastHit> PillarGround::Below(Vec3 from, float depth) const {
  return Physics::Ray(from, -Vec3::Up, depth, _dropMask, Triggers::Ignore);
}
