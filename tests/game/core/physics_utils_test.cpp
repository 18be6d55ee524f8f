/*
 * Checks throws, aiming and the overlap of turned boxes against results worked out by hand. A
 * computed throw is played forward and must come down on its target, and the box distances lie
 * just on either side of the limit.
 */
#include "game/core/physics_utils.hpp"

#include <gtest/gtest.h>

#include "game/core/physics_2d.hpp"

TEST(PhysicsUtils, BothThrowsLandOnTheTargetAndOneTooWeakFallsBack) {
  const Vec3 from{1, 2, 3}, to{-5, 3, 9}, gravity{0, -9.81f, 0};
  auto landing = [&](Vec3 velocity) {
    // The horizontal speed stays constant, so the flight time follows from the horizontal distance
    // alone.
    const float time = Length(Flat(to - from)) / Length(Flat(velocity));
    return from + PhysicsUtils::CalculateDisplacement(velocity, time, gravity);
  };
  const Vec3 flat = PhysicsUtils::CalculateVelocity(from, to, gravity.Y, 12, 1, true);
  const Vec3 lob = PhysicsUtils::CalculateVelocity(from, to, gravity.Y, 12, 1, false);
  // Reaching the target takes a speed of about 9.7, so 3 is too weak, but the returned velocity
  // lands there all the same.
  const Vec3 fallback = PhysicsUtils::CalculateVelocity(from, to, gravity.Y, 3, 2);
  for (const Vec3 velocity : {flat, lob, fallback}) EXPECT_LT(Distance(landing(velocity), to), 0.01f);
  EXPECT_NEAR(Length(flat), 12, 0.01f);
  EXPECT_NEAR(Length(lob), 12, 0.01f);
  EXPECT_GT(lob.Y, flat.Y + 1);

  const auto tooWeak = Physics2D::TryGetVelocity({}, {-10, 0}, 5, {0, -9.81f}, true);
  EXPECT_FALSE(tooWeak.Reaches);
  // An unreachable target gets a throw at 45 degrees: 5 * 0.7071 = 3.5355 along both axes.
  EXPECT_LT(Distance(tooWeak.Velocity, Vec2{-3.5355f, 3.5355f}), 0.001f);
}

TEST(PhysicsUtils, AShotLeadsItsTargetAndAimsStraightAtOneThatItCantCatch) {
  const Vec2 target{4, 0};
  // After 1 second the target is at {4, 3}, 5 away, which is how far the shot has come.
  EXPECT_LT(Distance(Physics2D::CalculateLeadTargetPoint({}, 5, target, {0, 3}), Vec2{4, 3}), 0.001f);
  for (const Vec2 tooFast : {Vec2{0, 9}, Vec2{0, 5}, Vec2{9, 0}})
    EXPECT_EQ(Physics2D::CalculateLeadTargetPoint({}, 5, target, tooFast), target);

  EXPECT_NEAR(PhysicsUtils::FirstOrderInterceptTime(5, {4, 0, 0}, {0, 0, 3}), 1, 0.001f);
  EXPECT_NEAR(PhysicsUtils::FirstOrderInterceptTime(5, {4, 0, 0}, {-5, 0, 0}), 0.4f, 0.001f);
  EXPECT_EQ(PhysicsUtils::FirstOrderInterceptTime(5, {4, 0, 0}, {0, 0, 5}), 0);
  EXPECT_EQ(Physics2D::GetTime(10, 5, 0), 2);
  EXPECT_EQ(Physics2D::GetTime(-1, 0, 9.81f), 0);
}

TEST(PhysicsUtils, TurnedBoxesTouchWithTheirEdges) {
  auto touch = [](float apart, Quat first, Quat second) {
    return PhysicsUtils::Intersects({}, Vec3::One, first, {apart, 0, 0}, Vec3::One, second);
  };
  // Half a side plus half a diagonal is 0.5 + 0.7071 = 1.2071, between the two distances.
  EXPECT_TRUE(touch(1.2f, {}, Quat::Euler(0, 45, 0)));
  EXPECT_FALSE(touch(1.22f, {}, Quat::Euler(0, 45, 0)));
  EXPECT_TRUE(touch(1.4f, Quat::Euler(0, 0, 45), Quat::Euler(0, 45, 0)));
  // Two half diagonals make 1.4142. The gap shows along x, the cross product of an edge along z
  // and one along y.
  EXPECT_FALSE(touch(1.43f, Quat::Euler(0, 0, 45), Quat::Euler(0, 45, 0)));  // no face of either box separates them
}
