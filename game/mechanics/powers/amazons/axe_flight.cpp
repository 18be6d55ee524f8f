/*
 * Pure vector maths for a thrown axe, without any state. The time from ContactTime is meant for
 * TimedSpin, which adjusts the spin to it. Lower bounds on speed and time keep the divisions
 * finite when the target is very close or the speed is zero.
 */
#include "game/mechanics/powers/amazons/axe_flight.hpp"

#include "engine/physics/physics.hpp"

namespace {
constexpr float LeastSpeed = 0.01f, LeastSeconds = 0.05f;
constexpr float FullTurn = 2 * Pi;
}  // namespace

Vec3 AxeFlight::LaunchVelocity(Vec3 from, Vec3 to, float speed) {
  // The arc takes as long as a straight flight would. For 10 metres at speed 20 that is 0.5
  // seconds, and the velocity then gets a quarter of a second's worth of gravity, upwards, to make
  // up for the fall.
  const float seconds = std::max(Distance(from, to) / std::max(speed, LeastSpeed), LeastSeconds);
  return (to - from) / seconds - Physics::Gravity() * (seconds / 2);
}

Vec3 AxeFlight::SpinAxis(Vec3 flatSide, Vec3 flight) {
  constexpr float UprightSquared = 1e-6f, AlongSquared = 0.01f;
  Vec3 tumble = Cross(Vec3::Up, flight);
  // In a vertical flight the first cross product vanishes, so another reference is needed.
  if (LengthSquared(tumble) < UprightSquared) tumble = Cross(Vec3::Forward, flight);
  Vec3 axis = ProjectOnPlane(flatSide, Normalized(flight));
  if (LengthSquared(axis) < AlongSquared) axis = tumble;
  axis = Normalized(axis);
  // Either flat side may be given, so the sign is chosen to make the axe tumble forwards.
  return Dot(tumble, axis) < 0 ? -axis : axis;
}

float AxeFlight::ContactTime(Vec3 centre, Vec3 aim, float speed, float reach) {
  return std::max((Distance(aim, centre) - reach) / std::max(speed, LeastSpeed), LeastSeconds);
}

float AxeFlight::TimedSpin(Vec3 edge, Vec3 axis, Vec3 velocity, float contactTime, float spin) {
  constexpr float NothingSquared = 1e-8f, SlowestSpin = 0.01f;
  const Vec3 arm = ProjectOnPlane(edge, axis);
  const Vec3 way = ProjectOnPlane(velocity + Physics::Gravity() * contactTime, axis);
  if (contactTime <= 0 || spin <= 0 || LengthSquared(arm) < NothingSquared || LengthSquared(way) < NothingSquared)
    return spin;

  // The edge must turn by `first` plus whole turns. If that is 180 degrees, the contact comes
  // after 0.5 seconds and 900 degrees a second are wanted, the candidates are 360 and 1080, and
  // 1080 is nearer.
  const float angle = ToRadians(SignedAngle(arm, way, axis)), first = angle < 0 ? angle + FullTurn : angle;
  const auto spinWith = [&](float turns) {
    const float speed = (first + std::max(turns, 0.f) * FullTurn) / contactTime;
    // If the edge already points ahead, zero turns would mean no spin, so a full turn is added.
    return speed > SlowestSpin ? speed : (first + FullTurn) / contactTime;
  };
  const float turns = (contactTime * spin - first) / FullTurn;
  const float slower = spinWith(std::floor(turns)), faster = spinWith(std::ceil(turns));
  return std::abs(faster - spin) < std::abs(slower - spin) ? faster : slower;
}
