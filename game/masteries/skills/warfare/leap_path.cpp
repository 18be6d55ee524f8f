/*
 * Works out a leap on the flat: WantedLanding() picks a point within reach, and LandingAt()
 * shortens the way to what the body could walk. DropAt() and FlightProgress() then serve the
 * flight, for height and timing.
 */
#include "game/masteries/skills/warfare/leap_path.hpp"

#include "game/masteries/warfare/leap_strike_node.hpp"
#include "game/player/player.hpp"

namespace {
constexpr float LeastLeap = 0.01f;
}

LeapPath LeapPath::Of(const Player& player, const WarfareMastery_LeapStrike& node) {
  return {node, MasteryTargeting::Body::Of(player), player.Tf().Position(), player.Tf().Forward()};
}

Vec3 LeapPath::WantedLanding(Vec3 from, Vec3 forward, std::optional<Vec3> target, std::optional<Vec3> cursor,
                             float reach, float stop) {
  if (target) {
    const Vec3 way = Flat(*target - from);
    // With a stop of 1.5 and a reach of 4, a target 6 away gives a leap of 4, one 3 away gives
    // 1.5, and one 1 away gives 0 instead of a leap backwards.
    return from + Normalized(way) * std::clamp(Length(way) - stop, 0.f, reach);
  }
  if (cursor) return from + ClampLength(Flat(*cursor - from), reach);
  return from + Normalized(Flat(forward)) * reach;
}

Vec3 LeapPath::LandingAt(Vec3 wanted) const {
  const Vec3 way = Flat(wanted - From);
  const float distance = Length(way);
  // So short a way has no reliable direction.
  if (distance < LeastLeap) return From;
  const Vec3 direction = Normalized(way);
  return From +
         direction * Body.WalkableDistance(From, direction, distance, Node.PathStep, Node.MaxDrop, Node.EdgeMargin);
}

float LeapPath::DropAt(Vec3 position) const {
  const auto ground = Body.TryGetGround(position, Body.StepOffset, Node.MaxDrop);
  return ground ? std::max(position.Y - ground->Y, 0.f) : 0;
}

float LeapPath::FlightProgress(float clipTime, float takeOff, float landing) {
  // Without this test, equal times would make InverseLerp() divide by zero.
  return takeOff >= landing ? 1 : InverseLerp(takeOff, landing, clipTime);
}
