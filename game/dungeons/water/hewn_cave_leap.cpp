/*
 * Finds the place where an enemy can surface near a landing, and moves it from there onto the
 * bank. TryFindOrigin looks for the nearest edge of deep water, and Origin goes on from that edge
 * into the water. Ashore takes hold of the enemy, plays the splash and awaits OutOfWater, which
 * does the rise and the jump. OutOfWater and Across merely move a body and leave its preparation
 * to their caller.
 */
#include "game/dungeons/water/hewn_cave_leap.hpp"

#include <array>

#include "engine/physics/physics.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/dungeons/spawns/held_enemy.hpp"
#include "game/dungeons/water/hewn_cave_water.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/humanoids/fishmen/fishman_water_leap.hpp"

namespace {
constexpr float PastEdge = 0.6f;

// Returns a shared buffer, valid until the next call, so that a search allocates nothing.
std::span<const Ref<Collider>> CollidersNear(Vec3 point, float radius) {
  static std::array<Ref<Collider>, 64> found;
  const int count = Physics::Overlap(Shape::Sphere(radius), point, found, Layers::All, Triggers::Include);
  return std::span(found).first(size_t(count));
}

bool IsDeep(const Ref<Collider>& collider) { return HewnCaveWater::IsDeepBox(*collider); }

bool InDeep(Vec3 point) {
  constexpr float probe = 0.2f;
  return std::ranges::any_of(CollidersNear(point, probe), &IsDeep);
}

// Moves the landing up to ground that is a little higher, never down.
Vec3 OnGround(Vec3 landing) {
  constexpr float probe = 0.6f;
  const auto ground =
      Physics::Ray(landing + Vec3::Up * probe, -Vec3::Up, 2 * probe, Layers::DefaultQuery, Triggers::Ignore);
  // For a landing at height 2, ground at 2.3 lifts it to 2.3, while ground at 1.8 or none within
  // the probe leaves it at 2.
  return {landing.X, ground ? std::max(landing.Y, ground->Point.Y) : landing.Y, landing.Z};
}
}  // namespace

Vec3 HewnCaveLeap::Origin(Vec3 landing, Vec3 deepEdge, Vec3 deepCentre) {
  constexpr float atEdge = 0.1f;
  const Vec3 toEdge = Flat(deepEdge - landing);
  const Vec3 way = Normalized(Length(toEdge) > atEdge ? toEdge : Flat(deepCentre - landing));
  // An edge 2 away puts the origin 2.6 out. An edge 0.5 away would give 1.1, which MinOut raises
  // to 1.5.
  return landing + way * std::max(Length(toEdge) + PastEdge, MinOut);
}

std::optional<Vec3> HewnCaveLeap::TryFindOrigin(Vec3 landing) {
  constexpr float searched = 5;
  Ref<Collider> water;
  Vec3 edge;
  float nearest = Infinity;
  for (const auto& collider : CollidersNear(landing, searched)) {
    if (!IsDeep(collider)) continue;
    // Asked at the height of the box's centre, so that the landing's own height doesn't influence
    // which point is nearest.
    const Vec3 point = collider->ClosestPoint({landing.X, collider->WorldBounds().Center().Y, landing.Z});
    const float distance = Length(Flat(point - landing));
    if (distance >= nearest) continue;
    nearest = distance;
    edge = point;
    water = collider;
  }
  // The search goes out to 5 but Reach is 3, so water whose edge is 4 away is found and still
  // refused.
  if (!water || nearest > Reach) return std::nullopt;
  const Vec3 centre = water->WorldBounds().Center();
  const Vec3 origin = Origin({landing.X, centre.Y, landing.Z}, edge, centre);
  // In a narrow pool the origin can lie beyond the far side, and then the edge itself has to do.
  // The test must stay after the loop, since InDeep refills the shared buffer that the loop walks
  // through.
  return InDeep(origin) ? origin : edge;
}

Task<> HewnCaveLeap::OutOfWater(Transform& body, Vec3 under, Vec3 rim, Vec3 landing, Vec3 face) {
  constexpr float aside = 0.01f;
  body.SetPosition(under);
  // A face straight above the start gives no direction to look in, so the body then keeps its
  // rotation.
  if (const Vec3 ahead = Flat(face - under); Length(ahead) > aside) body.SetRotation(Quat::Look(ahead));
  FishmanWaterLeap leap(body.Object());
  leap.Crouch();

  auto rise = [&](float share) {
    // The tween itself is linear, so share is the elapsed part of the time and the easing applies
    // to the position alone. Rising gets the seconds left: at a share of 0.25 they are 1.1 * 0.75
    // = 0.825.
    body.SetPosition(LerpUnclamped(under, rim, Eased(Ease::OutCubic, share)));
    leap.Rising(RiseSeconds * (1 - share));
  };
  co_await Tweens::Value(&body, 0.f, 1.f, RiseSeconds, rise).Ease(Ease::Linear).TieTo(&leap);
  if (!body.Alive()) co_return;

  leap.TakeOff(0);
  co_await Tweens::Jump(body, OnGround(landing), JumpHeight, 1, JumpSeconds).TieTo(&leap);
  if (body.Alive()) co_await leap.Land();
}

Task<> HewnCaveLeap::Across(Transform& body, Vec3 landing) {
  constexpr float aside = 0.01f;
  if (const Vec3 ahead = Flat(landing - body.Position()); Length(ahead) > aside) body.SetRotation(Quat::Look(ahead));
  // Unlike OutOfWater, this takes the landing's height as given and doesn't look for higher
  // ground.
  co_await Tweens::Jump(body, landing, JumpHeight, 1, JumpSeconds);
}

Task<> HewnCaveLeap::Ashore(AI& enemy, Name holder, Way way, Ptr<Template> splash) {
  constexpr float aboveLanding = 0.5f;
  constexpr double splashSeconds = 4;
  HeldEnemy held(enemy, holder);
  held.Lift(HeldEnemy::Water::SparesIt);
  const float surface = HewnCaveWater::SurfaceAt(way.Origin, way.Landing.Y + aboveLanding);
  Effects::Play(splash, {{way.Origin.X, surface, way.Origin.Z}, {}}, splashSeconds);
  // With the surface at height 0 the body starts at -1.6, rises to 0.1 and jumps from there.
  co_await OutOfWater(enemy.Tf(), Under(way.Origin, surface), Rim(way.Origin, surface), way.Landing, way.Face);
  held.SetDown(way.Landing);
}
