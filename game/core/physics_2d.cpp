/*
 * Finds times of flight and launch velocities under constant acceleration by solving quadratic
 * equations in time. It keeps no state; TryGetVelocity finds the time first and passes it to
 * GetVelocity.
 */
#include "game/core/physics_2d.hpp"

#include "game/core/math_utils.hpp"

float Physics2D::GetTime(float s, float v0, float a) {
  // This is s = v0 * t + a * t² / 2, doubled. With s = 3, v0 = 4 and a = -2 the roots are 1 and 3,
  // on the way out and back, and 1 is returned.
  const auto roots = MathUtils::SolveQuadraticEquation({a, 2 * v0, -2 * s});
  if (!roots) return 0;
  const Vec2 times = MathUtils::Sort1D(*roots);
  return times.X >= 0 ? times.X : std::max(times.Y, 0.f);
}

Physics2D::Launch Physics2D::TryGetVelocity(Vec2 startPosition, Vec2 targetPosition, float absoluteVelocity,
                                            Vec2 resistance, bool minimizeTime) {
  const Vec2 way = targetPosition - startPosition;
  const auto roots = MathUtils::SolveQuadraticEquation(  // solved for the square of the time
      {-LengthSquared(resistance), 4 * (absoluteVelocity * absoluteVelocity + Dot(way, resistance)),
       -4 * LengthSquared(way)});
  const Vec2 squares = MathUtils::Sort1D(roots.value_or(Vec2{}));
  // Without real roots both squares are 0, so this covers that case too.
  if (squares.Y <= 0) return {Vec2{Sign(way.X), 1} * (absoluteVelocity / std::numbers::sqrt2_v<float>), false};
  // A square of 0 occurs if start and target coincide; it is passed over, since GetVelocity
  // divides by the time.
  const float time = std::sqrt(minimizeTime && squares.X > 0 ? squares.X : squares.Y);
  return {GetVelocity(startPosition, targetPosition, time, resistance), true};
}

Vec2 Physics2D::GetVelocity(Vec2 startPosition, Vec2 targetPosition, float time, Vec2 resistance) {
  return (targetPosition - startPosition) / time - resistance * (time / 2);
}

Vec2 Physics2D::CalculateLeadTargetPoint(Vec2 shooter, float bulletSpeed, Vec2 target, Vec2 targetVelocity) {
  const Vec2 way = target - shooter;
  // Says that way + targetVelocity * t is as long as bulletSpeed * t, with both sides squared.
  const auto roots = MathUtils::SolveQuadraticEquation(
      {LengthSquared(targetVelocity) - bulletSpeed * bulletSpeed, 2 * Dot(way, targetVelocity), LengthSquared(way)});
  return roots && roots->X > 0 ? target + targetVelocity * roots->X : target;
}
