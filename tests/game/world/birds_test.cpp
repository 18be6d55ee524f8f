/*
 * Checks how an ambient bird obeys orders, pauses, dies and comes back. Each test takes one bird
 * from a spawned flock, gives it orders directly and steps the game until the outcome can be read
 * from its position or its activity.
 */
#include "game/world/birds/ambient_bird.hpp"
#include "game/world/birds/ambient_bird_controller.hpp"
#include "tests/game/support/hero_test.hpp"

namespace {
class BirdsTest : public HeroTest {
 protected:
  using Activity = AmbientBird::Activity;
  static AmbientBird& LoneBird() {
    AmbientBirdController& flock = *Spawn("BirdFlock").Find<AmbientBirdController>();
    Step(0.1);
    flock.SpawnBird();
    return *flock.FindBelow<AmbientBird>();
  }
  static bool Rests(const AmbientBird& bird) {
    return StepUntil([&] { return bird.Doing() == Activity::Resting; }, 30);
  }
};

TEST_F(BirdsTest, TheLaterOfTwoOrdersCountsAndAPauseHoldsItInTheAir) {
  AmbientBird& bird = LoneBird();
  bird.FlyToTarget({-10, 0, -10});
  // Given before any frame has run, this must replace the first order: the bird ends at x 10, not
  // at -10.
  bird.FlyToTarget({10, 0, -10});
  Step(2);
  bird.PauseBird();
  const Vec3 held = bird.Tf().Position();
  Step(0.5);
  EXPECT_EQ(bird.Tf().Position(), held);
  bird.UnPauseBird();
  ASSERT_TRUE(Rests(bird));
  EXPECT_EQ(bird.Tf().Position(), (Vec3{10, 0, -10}));
}

TEST_F(BirdsTest, ADeadBirdFallsAndComesBackAsOneThatCanDieAgain) {
  AmbientBird& bird = LoneBird();
  bird.Tf().SetPosition({10, 3, 0});
  bird.Find<Health>()->Kill();
  // Fleeing must not lift a dead bird: it still sinks from a height of 3 to the ground.
  bird.Flee();
  Step(3);
  EXPECT_NEAR(bird.Tf().Position().Y, 0, 0.2);

  bird.Object().SetActive(false);
  bird.Object().SetActive(true);
  EXPECT_EQ(bird.Doing(), Activity::Flying);
  bird.Find<Health>()->TakeDamage(1);
  EXPECT_EQ(bird.Doing(), Activity::Dead);
}
}  // namespace
