/*
 * Checks that keyed blindness takes an enemy's target away and gives it back once the last key is
 * gone. SetUp places one satyr that targets the hero, and Target reads whom it aims at now. The
 * tests go through keys with durations of their own, blindness that comes from elsewhere, a flinch
 * that waits for the animator, and the look shown meanwhile.
 */
#include "game/mechanics/statuses/enemy_blindness.hpp"

#include "tests/game/enemies/enemy_test.hpp"

namespace {
struct EnemyBlindnessTest : EnemyTest {
  void SetUp() override {
    EnemyTest::SetUp();
    Satyr = &Statue("Enemy-Satyr", {0, 0, 3}, {{.Name = "target-player"}});
  }
  SceneObject* Target() { return TargetOf(*Satyr); }

  Ref<AI> Satyr;
};
}  // namespace

TEST_F(EnemyBlindnessTest, EndsWithItsLastKey) {
  ASSERT_EQ(Target(), &Hero().Object());
  EXPECT_FALSE(EnemyBlindness::Blind(Satyr, {}, 1));
  EXPECT_FALSE(EnemyBlindness::Blind(Satyr, "sand", 0));

  EXPECT_TRUE(EnemyBlindness::Blind(Satyr, "sand", 1));
  EXPECT_TRUE(EnemyBlindness::Blind(Satyr, "sun", 2));
  EXPECT_TRUE(EnemyBlindness::Blind(Satyr, "sand", 0.5f)) << "which doesn't shorten it";
  EXPECT_EQ(Target(), nullptr);
  EXPECT_NEAR(EnemyBlindness::RemainingOf(Satyr, "sand"), 1, 0.001);

  // After 1.1 seconds the one second of "sand" is over, while "sun" still has about 0.9 of its two
  // left, so the target stays away until "sun" is ended by hand.
  Step(1.1);
  EXPECT_FALSE(EnemyBlindness::IsBlindedBy(Satyr, "sand"));
  EXPECT_EQ(Target(), nullptr);
  EnemyBlindness::End(Satyr, "sun");
  EXPECT_EQ(Target(), &Hero().Object());
}

TEST_F(EnemyBlindnessTest, TellsItsBlindnessFromThatOfOthers) {
  const double before = Time::Now();
  EXPECT_EQ(EnemyBlindness::BlindSince(Satyr), Infinity);
  EnemyBlindness::Blind(Satyr, "sand", 5);
  EnemyBlindness::Blind(Satyr, "sun", 5);
  EXPECT_TRUE(EnemyBlindness::IsBlindOnlySince(Satyr, before));
  // The blindness began at the moment held in before, so asking for a start 0.001 seconds later
  // has to fail.
  EXPECT_FALSE(EnemyBlindness::IsBlindOnlySince(Satyr, before + 0.001));
  Satyr->TargetFinder()->Blindness.Activate("leash");
  EXPECT_FALSE(EnemyBlindness::IsBlindOnlySince(Satyr, before));
}

TEST_F(EnemyBlindnessTest, LetsItFlinchOnceItsAnimationIsFree) {
  const int health = Satyr->Health()->Value();
  auto flinches = [&] { return health - Satyr->Health()->Value(); };
  Satyr->Animator()->SetHeld(true);
  EnemyBlindness::Blind(Satyr, "sand", 1, {}, &Hero().Object(), 2);
  // At 1.5 seconds the blindness of one second is over, but the flinch, which was given two, still
  // waits.
  Step(1.5);
  EXPECT_EQ(flinches(), 0);
  EXPECT_TRUE(EnemyBlindness::HasFlinchPending(Satyr)) << "it outlasts the blindness";
  Satyr->Animator()->SetHeld(false);
  Step(0.1);
  EXPECT_EQ(flinches(), 1);

  Satyr->Animator()->SetHeld(true);
  EnemyBlindness::FlinchWhenFree(Satyr, 1, &Hero().Object());
  // The flinch may wait one second and the animator is held for 1.1, so it is dropped.
  Step(1.1);
  Satyr->Animator()->SetHeld(false);
  Step(0.1);
  EXPECT_EQ(flinches(), 1) << "too late";

  Satyr->Animator()->SetHeld(true);
  EnemyBlindness::Blind(Satyr, "sand", 1, {}, &Hero().Object());
  EnemyBlindness::End(Satyr, "sand");
  Satyr->Animator()->SetHeld(false);
  Step(0.1);
  EXPECT_EQ(flinches(), 1) << "taken back with its key";
}

TEST_F(EnemyBlindnessTest, ShowsItsFirstLookUntilItEndsOrTheEnemyDies) {
  const BlindLook stars{Load<Template>("vfx-enemy-stun"), 0.3f}, sparks{Load<Template>("vfx-hit-sparks"), 0};
  auto shown = [&](std::string_view name) {
    return std::ranges::count_if(Satyr->Tf().Children(),
                                 [&](Transform* child) { return child->Object().Name == name; });
  };
  EnemyBlindness::Blind(Satyr, "sand", 0.5f, stars);
  EnemyBlindness::Blind(Satyr, "sun", 9, sparks);
  Step(1);
  // The 0.5 seconds of "sand" are over, yet its stars stay as long as "sun" keeps the enemy blind.
  EXPECT_EQ(shown("stars"), 1);
  EXPECT_EQ(shown("sparks"), 0);
  Satyr->Health()->Kill();
  Step(2 * Frame);
  EXPECT_EQ(shown("stars"), 0);
  EXPECT_FALSE(Satyr->TargetFinder()->Blindness.IsActive());
}
