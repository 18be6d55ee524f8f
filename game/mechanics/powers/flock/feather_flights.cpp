/*
 * Sends feathers to points on enemies' bodies and reports each one that arrives. Launch picks the
 * point once and stores it in the space of the nearest bone; Move works out its world position
 * again on each call, so a flight follows a moving target. A flight stays in _flights from Launch
 * until just before its landing is reported.
 */
#include "game/mechanics/powers/flock/feather_flights.hpp"

#include "game/core/math_utils.hpp"
#include "game/mechanics/enemies/enemy_capsule.hpp"
#include "game/mechanics/powers/flock/flock_feather.hpp"

namespace {
// Without an enabled controller, the box is built around the enemy's middle, 2 high and at least
// 0.4 wide.
Bounds BodyOf(const AI& enemy) {
  constexpr float LeastRadius = 0.2f, Height = 2;
  const auto controller = enemy.Controller();
  if (controller && controller->Enabled()) return controller->WorldBounds();
  const float width = 2 * std::max(enemy.ControllerRadius(), LeastRadius);
  return Bounds::Around(EnemyCapsule::MiddleOf(enemy), {width, Height, width});
}

Vec3 DirectionToThrower(const AI& target, Vec3 middle, Vec3 origin, Vec3 hero) {
  constexpr float SamePlaceSquared = 1e-4f;
  // The feather's origin comes first, then the hero. A place less than 0.01 away horizontally
  // gives no usable direction, so if both fail the enemy's back is used.
  for (const Vec3 thrower : {origin, hero})
    if (const Vec3 way = Flat(thrower - middle); LengthSquared(way) >= SamePlaceSquared) return Normalized(way);
  return -target.Tf().Forward();
}
}  // namespace

Vec3 FeatherFlights::RandomAim(const Bounds& body) {
  // For a body 2 high that stands at height 0, the box is centred at 1.12 and 0.96 high, so aims
  // lie between 0.64 and 1.6.
  constexpr float HeightShare = 0.6f, Raise = 0.1f, Inner = 0.8f;
  const Vec3 size = body.Size();
  const float height = HeightShare * size.Y;
  return MathUtils::RandomInside(
      Bounds::Around(body.Center() + Vec3::Up * (Raise * height), Vec3{size.X, height, size.Z} * Inner));
}

Vec3 FeatherFlights::StickPointOf(Vec3 middle, Vec3 aim, Vec3 toThrower, float depth) {
  // The sign of `side` doesn't matter, as it is used twice. With middle (0, 1, 0), aim (0.3, 1.2,
  // -0.4), the thrower along +Z and depth 0.2, the result is (0.3, 1.2, 0.2).
  const Vec3 side = Cross(Vec3::Up, toThrower);
  return Vec3{middle.X, aim.Y, middle.Z} + side * Dot(aim - middle, side) + toThrower * depth;
}

void FeatherFlights::Launch(FeatherFlight flight, Vec3 hero) {
  constexpr float RunUpRise = 0.15f;
  AI& target = *flight.Target;
  const Bounds body = BodyOf(target);
  const Vec3 toThrower = DirectionToThrower(target, body.Center(), flight.From, hero);
  flight.At = StickPointOf(body.Center(), RandomAim(body), toThrower, target.ControllerRadius() * _power->BodyDepth);
  Transform& bone = _bones.Nearest(target, flight.At);
  flight.Bone = &bone;
  flight.Local = bone.ToLocal(flight.At);
  // A counted feather ignores the caller's From and starts a short run-up away from the point
  // where it sticks, so At must be known by now.
  if (flight.IsCounted) flight.From = flight.At + (toThrower + Vec3::Up * RunUpRise) * _power->OwnTargetRunUp;

  const Vec3 way = flight.At - flight.From;
  flight.Since = Time::Now();
  flight.Duration = _power->FlightTimeOf(Length(way));
  flight.Arc = Length(way) * _power->FlightArc;
  flight.Feather = _pool.Play({flight.From, Quat::Look(way)}, {});
  if (const auto look = flight.Feather ? flight.Feather->Find<FlockFeather>() : nullptr) look->Launch();
  _flights.push_back(std::move(flight));
}

int FeatherFlights::FlyingTo(Ref<AI> enemy) const {
  return int(std::ranges::count_if(
      _flights, [&](const FeatherFlight& flight) { return flight.Target == enemy && !flight.IsCounted; }));
}

void FeatherFlights::Move(FunctionRef<void(const FeatherFlight&)> land) {
  // Runs backwards, so that erasing a flight doesn't shift those still to be visited.
  for (size_t i = _flights.size(); i-- > 0;) {
    FeatherFlight& flight = _flights[i];
    if (flight.Bone) flight.At = flight.Bone->ToWorld(flight.Local);
    const float share = float(Time::Now() - flight.Since) / flight.Duration;
    // A flight with no duration lands on the first Move, whatever the division above gave.
    if (flight.Duration > 0 && share < 1) {
      Fly(flight, share);
      continue;
    }
    // Taken out of the list before the call, so `land` may launch new flights without invalidating
    // what it was given, and FlyingTo no longer counts this one.
    const FeatherFlight landed = std::move(flight);
    _flights.erase(_flights.begin() + ptrdiff_t(i));
    land(landed);
  }
}

void FeatherFlights::Fly(const FeatherFlight& flight, float share) {
  constexpr float LeastWaySquared = 1e-6f;
  if (!flight.Feather) return;
  // share * (1 - share) peaks at 1/4 halfway, so the factor 4 makes the top of the curve exactly
  // Arc high.
  const Vec3 way = flight.At - flight.From, rise = Vec3::Up * (4 * flight.Arc);
  // This is the derivative of the position by share, so the feather points along its curve:
  // upwards at first, level with `way` at the middle, then downwards.
  const Vec3 facing = way + rise * (1 - 2 * share);
  Transform& feather = flight.Feather->Tf();
  feather.SetPose(flight.From + way * Clamp01(share) + rise * (share * (1 - share)),
                  LengthSquared(facing) > LeastWaySquared ? Quat::Look(facing) : feather.Rotation());
}
