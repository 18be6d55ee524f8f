/*
 * Puts a counter's pips over a target and checks which of them show, are filled or glow. The
 * fixture spawns the widget and a plain object as its target. The tests hand a count to the widget
 * with Set and step the game before they look, and they read the result from the active children
 * of its canvas.
 */
#include "game/combat/feedback/target_counter_pips.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "tests/game/support/game_test.hpp"

class TargetCounterPipsTest : public GameTest {
 protected:
  void SetUp() override {
    GameTest::SetUp();
    Pips = Spawn("TargetCounterPips").Find<TargetCounterPips>();
    Target = &Create("target").Tf();
  }
  const Transform& Canvas() const { return *Pips->Tf().FindChild("canvas"); }
  std::vector<const Transform*> Shown() const {
    std::vector<const Transform*> shown;
    for (const Transform* pip : Canvas().Children())
      if (pip->Object().ActiveInTree()) shown.push_back(pip);
    return shown;
  }
  int Filled() const {
    return int(std::ranges::count_if(
        Shown(), [](const Transform* pip) { return pip->FindChild("fill")->Find<SpriteRenderer>()->Tint.A == 1; }));
  }
  int Glowing() const {
    return int(std::ranges::count_if(
        Shown(), [](const Transform* pip) { return pip->FindChild("glow")->Find<SpriteRenderer>()->Running(); }));
  }

  Ref<TargetCounterPips> Pips;
  Ref<Transform> Target;
};

TEST_F(TargetCounterPipsTest, ShowsACountOnAnArcAndFlashesWhatIsNew) {
  EXPECT_FALSE(Canvas().Object().ActiveInTree());
  Target->SetLocalScale({2, 2, 2});
  Pips->Set(*Target, 9, 5, 3, 9);  // a count of 9 fills all 5 pips
  Step();
  EXPECT_EQ(Shown().size(), 5u);
  EXPECT_EQ(Filled(), 5);
  EXPECT_EQ(Glowing(), 2);
  // Index 2 is the middle of five, so it lies at X 0, below the canvas's own origin.
  const Vec3 middle = Shown()[2]->LocalPosition();
  EXPECT_NEAR(middle.X, 0, 1e-4);
  EXPECT_LT(middle.Y, 0);
  Step(Pips->FlashDuration() + 0.1);
  EXPECT_EQ(Glowing(), 0);

  Target->SetLocalScale(Vec3::One);
  Pips->Set(*Target, 1, 2, false);
  Step();
  EXPECT_EQ(Shown().size(), 2u);
  EXPECT_EQ(Filled(), 1);
  EXPECT_NEAR(Length(Shown()[0]->LocalPosition()), Length(middle) / 2, 1e-4);  // half the distance at half the size
}

TEST_F(TargetCounterPipsTest, FollowsItsTargetAndEndsWithIt) {
  Pips->Set(*Target, 1, 3, false);
  Target->SetPosition({3, 1, 2});
  Step();
  // The pips hover 0.02 above the target, hence 1.02 for a target at height 1.
  EXPECT_NEAR(Length(Pips->Tf().Position() - Vec3{3, 1.02f, 2}), 0, 1e-4);

  Target->Object().SetActive(false);
  Step();
  EXPECT_FALSE(Canvas().Object().ActiveInTree());
  // A hidden target only hides the canvas. The component must go on running, or it couldn't show
  // the pips again; it stops once the target is destroyed.
  EXPECT_TRUE(Pips->Running());
  Target->Object().SetActive(true);
  Step();
  EXPECT_TRUE(Canvas().Object().ActiveInTree());

  Target->Object().DestroyNow();
  Step();
  EXPECT_FALSE(Canvas().Object().ActiveInTree());
  EXPECT_FALSE(Pips->Running());
}

TEST_F(TargetCounterPipsTest, KnowsWhichPipsAreNew) {
  // With true, the second argument is held between 0 and the last index: 5 of 5 gives 4, and -1 of
  // 0 gives 0.
  EXPECT_EQ(TargetCounterPips::NewPipsFrom(true, 2, 5), 2);
  EXPECT_EQ(TargetCounterPips::NewPipsFrom(false, 2, 5), 4);
  EXPECT_EQ(TargetCounterPips::NewPipsFrom(true, 5, 5), 4);
  EXPECT_EQ(TargetCounterPips::NewPipsFrom(true, -1, 0), 0);
}
