/*
 * Aims throws and shots in space and tests boxes for overlap, without keeping any state. A throw
 * is reduced to the vertical plane through both points: From3D gives distance and height,
 * Physics2D solves the flat problem, and To3DVelocity turns the answer back into space. An
 * intercept first takes its time from the motion relative to the shooter, then moves the target on
 * by that time.
 */
#include "game/core/physics_utils.hpp"

#include <array>

#include "game/core/math_utils.hpp"
#include "game/core/physics_2d.hpp"

namespace PhysicsUtils {
namespace {
// Picks a root above 0, the smaller one on request if both are. Roots -2 and 3 give 3 either way;
// 1 and 3 give 1 or 3. An equation without roots counts as two zeros and so yields nullopt.
std::optional<float> PositiveRoot(const MathUtils::QuadraticEquation& equation, bool smaller) {
  const Vec2 roots = MathUtils::Sort1D(MathUtils::SolveQuadraticEquation(equation).value_or(Vec2{}));
  if (roots.Y <= 0) return std::nullopt;
  return smaller && roots.X > 0 ? roots.X : roots.Y;
}

// Each half axis points from the centre to the middle of a face, so it holds both a direction and
// half a size.
struct Box {
  Box(Vec3 center, Vec3 size, Quat rotation)
      : Center(center),
        HalfAxes{rotation * Vec3::Right * (size.X / 2), rotation * Vec3::Up * (size.Y / 2),
                 rotation * Vec3::Forward * (size.Z / 2)} {}

  // Half the length of the box's shadow on the axis, times the axis's own length. An unrotated box
  // of size (2, 4, 6) reaches 1 along Right and 2 along Up.
  float ReachAlong(Vec3 axis) const {
    return std::abs(Dot(HalfAxes[0], axis)) + std::abs(Dot(HalfAxes[1], axis)) + std::abs(Dot(HalfAxes[2], axis));
  }
  Vec3 Center;
  std::array<Vec3, 3> HalfAxes;
};
}  // namespace

Vec3 CalculatePosition(Vec3 startPosition, Vec3 endPosition, float normalizedTime, float heightMax) {
  const float time = Clamp01(normalizedTime);
  // The sine is 0 at both ends and 1 halfway, so the arc meets both points and rises heightMax
  // above the straight line in the middle.
  return Lerp(startPosition, endPosition, time) + Vec3::Up * (std::sin(time * Pi) * heightMax);
}

std::optional<float> CalculateTime(Vec3 startPoint, Vec3 endPoint, Vec3 initialVelocity, Vec3 acceleration,
                                   bool minimizeTime) {
  // For a distance of 12, a speed of 4 and an acceleration of 2 this is t² + 4t - 12 = 0, with the
  // roots 2 and -6; the result is 2.
  return PositiveRoot({Length(acceleration) / 2, Length(initialVelocity), -Distance(startPoint, endPoint)},
                      minimizeTime);
}

Launch TryCalculateVelocity(Vec3 from, Vec3 to, float gravity, float velocityMagnitude, bool minimizeTime) {
  // The start is the origin, because From3D measures from there.
  const auto launch = Physics2D::TryGetVelocity({}, From3D(from, to), velocityMagnitude, {0, gravity}, minimizeTime);
  return {To3DVelocity(launch.Velocity, from, to), launch.Reaches};
}

Vec3 CalculateVelocity(Vec3 from, Vec3 to, float gravity, float velocityMagnitude, float fallbackTimeDuration,
                       bool minimizeTime) {
  const Launch launch = TryCalculateVelocity(from, to, gravity, velocityMagnitude, minimizeTime);
  // The fallback fixes the time instead of the speed, so its velocity won't have the magnitude
  // asked for.
  return launch.Reaches ? launch.Velocity : CalculateVelocity(from, to, gravity, fallbackTimeDuration);
}

Vec3 CalculateVelocity(Vec3 from, Vec3 to, float gravity, float flyingTime) {
  return To3DVelocity(Physics2D::GetVelocity(Vec2{}, From3D(from, to), flyingTime, Vec2{0, gravity}), from, to);
}

Vec2 From3D(Vec3 from, Vec3 to) { return {Length(Flat(to - from)), to.Y - from.Y}; }

Vec3 To3DVelocity(Vec2 velocity, Vec3 from, Vec3 to) {
  return Normalized(Flat(to - from)) * velocity.X + Vec3::Up * velocity.Y;
}

float FirstOrderInterceptTime(float shotSpeed, Vec3 targetRelativePosition, Vec3 targetRelativeVelocity) {
  constexpr float Negligible = 0.001f;
  const float speedSquared = LengthSquared(targetRelativeVelocity), lead = speedSquared - shotSpeed * shotSpeed;
  if (speedSquared < Negligible) return 0;
  // The target's distance at t must equal shotSpeed * t. For a shot of speed 5 and a target 16
  // ahead that flees at 3, the roots are 8 and -2: after 8 both are at 40. If the two speeds are
  // nearly equal, the square term is dropped, as dividing by so small a number would blow up
  // rounding errors.
  return PositiveRoot({std::abs(lead) < Negligible ? 0 : lead, 2 * Dot(targetRelativePosition, targetRelativeVelocity),
                       LengthSquared(targetRelativePosition)},
                      true)
      .value_or(0);
}

Vec3 FirstOrderIntercept(Vec3 shooterVelocity, Vec3 targetPosition, Vec3 targetVelocity, float time) {
  // The shooter's velocity is taken off because the time was found in the shooter's frame, where
  // the shot has just its own speed.
  return targetPosition + (targetVelocity - shooterVelocity) * time;
}

Vec3 FirstOrderIntercept(Vec3 shooterPosition, Vec3 shooterVelocity, float shotSpeed, Vec3 targetPosition,
                         Vec3 targetVelocity) {
  const float time =
      FirstOrderInterceptTime(shotSpeed, targetPosition - shooterPosition, targetVelocity - shooterVelocity);
  return FirstOrderIntercept(shooterVelocity, targetPosition, targetVelocity, time);
}

Vec3 FirstOrderIntercept(Vec3 shooterPosition, Vec3 shooterVelocity, float shotSpeed, Vec3 targetPosition,
                         Vec3 targetVelocity, Vec3 targetAcceleration) {
  const float time =
      FirstOrderInterceptTime(shotSpeed, targetPosition - shooterPosition, targetVelocity - shooterVelocity);
  // The time ignores the target's acceleration, which only shifts the point.
  return targetPosition + CalculateDisplacement(targetVelocity, time, targetAcceleration);
}

// The separating axis test: two boxes are apart if their projections on some axis are. It is enough to test the
// directions of their edges, and the cross products of an edge of one box with an edge of the other.
bool Intersects(Vec3 centerA, Vec3 sizeA, Quat rotationA, Vec3 centerB, Vec3 sizeB, Quat rotationB) {
  const Box a(centerA, sizeA, rotationA), b(centerB, sizeB, rotationB);
  // The axis needn't have length 1, since both sides grow with it. Parallel edges have a cross
  // product of 0, where 0 > 0 is false, so they separate nothing. Boxes that just touch count as
  // intersecting.
  auto separates = [&](Vec3 axis) {
    return std::abs(Dot(b.Center - a.Center, axis)) > a.ReachAlong(axis) + b.ReachAlong(axis);
  };
  for (const Vec3 edgeA : a.HalfAxes)
    for (const Vec3 edgeB : b.HalfAxes)
      if (separates(edgeA) || separates(edgeB) || separates(Cross(edgeA, edgeB))) return false;
  return true;
}
}  // namespace PhysicsUtils
