/*
 * Checks that SmoothDamp and Spring reach nearly the same values after half a second, whether it
 * is cut into 5 steps or 60.
 */
#include "engine/math/damping.hpp"

#include <gtest/gtest.h>

TEST(Damping, AFollowerAndASpringGoTheSameWayAtEveryFrameRate) {
  struct Run {
    float Follower = 0, Velocity = 0, HighestSwing = 0;
    Spring<> Weight;
  };
  auto halfASecondAt = [](int framesPerSecond) {
    Run run;
    for (int frame = 0; frame < framesPerSecond / 2; ++frame) {
      // Velocity is carried from frame to frame in Run, so each run needs its own, starting at
      // rest.
      run.Follower = SmoothDamp(run.Follower, 1.f, run.Velocity, 0.25f, 1.f / float(framesPerSecond));
      run.Weight.Step(1, 2, 0.3f, 1.f / float(framesPerSecond));
      run.HighestSwing = std::max(run.HighestSwing, run.Weight.Value);
    }
    return run;
  };
  const Run slow = halfASecondAt(10), fast = halfASecondAt(120);
  EXPECT_NEAR(fast.Follower, 0.91f, 0.01f);
  EXPECT_NEAR(slow.Follower, fast.Follower, 0.001f);
  EXPECT_NEAR(slow.Weight.Value, fast.Weight.Value, 0.01f);
  // The spring must swing well past its target of 1, or the comparison would tell nothing about
  // overshoot.
  EXPECT_GT(fast.HighestSwing, 1.25f);
}
