/*
 * Spawns the hero, lets time pass and reads his bone transforms to check the pose corrections that
 * are laid over the animation: feet on uneven ground, a body lying along a slope, a lean under
 * heavy gear, exhaustion and two-handed grips. Most checks compare a pose with one taken earlier
 * in the same test, so they don't depend on the exact shape of a clip. The waits matter, because
 * the corrections blend in over time and a reading taken too early would catch them halfway.
 */
#include "engine/animation/bone_bending.hpp"
#include "game/player/defence/player_exhaustion.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/pose/player_exhaustion_pose.hpp"
#include "game/player/pose/player_weight_inertia.hpp"
#include "tests/game/support/hero_test.hpp"

namespace {
struct HeroPose : HeroTest {
  using enum HumanBone;
  static Transform& Bone(HumanBone bone) { return *BoneOf(Hero().Animator()->Animator(), bone); }
  static float HeightOf(HumanBone bone) { return Bone(bone).Position().Y; }
  // Measured in the hero's own space, so a lean reads the same wherever he stands and whichever
  // way he faces.
  static float HeadAhead() { return Hero().Tf().ToLocal(Bone(Head).Position()).Z; }
  void StandOnSlope(float degrees) {  // a slope that rises to the north
    Box({20, 5, 0}, {8, 0.2f, 10}, Quat::Euler(-degrees, 0, 0));
    // The slab lies far from the origin and high up, and he starts slightly above its surface so
    // that he settles onto it.
    SpawnHero({20, 5.4f, 0});
    Step(1);
  }
};

TEST_F(HeroPose, EachFootFindsItsOwnGround) {
  const float ankle = HeightOf(LeftFoot);
  // The box covers x from 0.05 to 1.05 with its top at 0.2. A hero at x = 0.02 therefore has only
  // his right foot above it, and that ankle must rise by 0.2.
  Box({0.55f, 0.1f, 0}, {1, 0.2f, 2});
  Hero().Mover().Warp({0.02f, 0.3f, 0});
  Step(1.5);
  EXPECT_NEAR(HeightOf(LeftFoot), ankle, 0.02f);
  EXPECT_NEAR(HeightOf(RightFoot), ankle + 0.2f, 0.02f);
  EXPECT_GT(Bone(RightLowerLeg).Position().Z, Bone(LeftLowerLeg).Position().Z + 0.1f) << "the knee bends forwards";

  StandOnSlope(40);
  // The ground is tilted by 40 degrees but the foot follows it only as far as 30.
  EXPECT_NEAR(Angle(Bone(LeftFoot).Up(), Vec3::Up), 30, 2);
}

TEST_F(HeroPose, HeLiesAlongASlope) {
  auto tiltWhileLying = [] {
    // Without a cross-fade both calls sample the same moment of the clip, so the two angles can be
    // compared.
    Hero().Animator()->Play({.Animation = "Falled", .LockLayer = true, .CrossFade = 0});
    Step(0.95);
    const Vec3 feet = (Bone(LeftFoot).Position() + Bone(RightFoot).Position()) / 2;
    return Angle(Bone(Head).Position() - feet, Vec3::Up);
  };
  const float level = tiltWhileLying();
  StandOnSlope(25);
  const float sloped = tiltWhileLying();
  // If his head points uphill, the slope brings the body 25 degrees nearer to upright; if it
  // points downhill, 25 degrees further away. The sign covers both.
  EXPECT_NEAR(sloped, level - 25 * Sign(HeadAhead()), 3);
}

TEST_F(HeroPose, HeavyGearLeansHimIntoARunButNotIntoATeleportAndNothingAddsUp) {
  const PlayerWeightInertia& inertia = *Hero().Find<PlayerWeightInertia>();
  const Vec3 spine = Bone(Spine).LocalPosition();
  auto leanOfAStart = [&] {
    Push({0, 1});
    Step(0.45);
    const float ahead = HeadAhead();
    Push({});
    // The long rest brings him back to a standstill, so that the next start is measured from the
    // same state.
    Step(6);
    return ahead;
  };
  const float light = leanOfAStart();
  Hero().Mover().HeavyInertiaActivator.Activate("test");
  EXPECT_GT(leanOfAStart(), light + 0.03f);
  // An offset that was added to the bone each frame without being undone would have moved the
  // spine by now.
  EXPECT_LT(Distance(Bone(Spine).LocalPosition(), spine), 0.001f);

  Hero().Mover().Warp(Position() + Vec3{15, 0, 0});
  Step(0.1);
  EXPECT_LT(inertia.NormalizedInertiaLoad(), 0.02f);
}

TEST_F(HeroPose, ExhaustedHeHunchesKeepsBothHandsOnHisBowAndStaysSoWhileTheGameIsPaused) {
  Wear("Item-HuntingBow");
  Step(1);
  const float upright = HeadAhead();
  Hero().Exhaustion().Exhaust();
  Step(0.6);
  EXPECT_GT(HeadAhead(), upright + 0.05f);

  const float hunched = HeadAhead();
  // Frames of zero length act as the pause. A hunch applied on top of the previous frame's bones
  // would deepen with each of them.
  for (int i = 0; i < 10; ++i) FrameLoop::Step(0);
  EXPECT_FLOAT_EQ(HeadAhead(), hunched);

  const float grip = Distance(Bone(LeftHand).Position(), Bone(RightHand).Position());
  // Switching the pose off gives the distance between the hands as the animation has it, which the
  // hunch must have kept.
  Hero().Find<PlayerExhaustionPose>()->SetEnabled(false);
  Step();
  EXPECT_NEAR(Distance(Bone(LeftHand).Position(), Bone(RightHand).Position()), grip, 0.01f);
}

TEST_F(HeroPose, ExhaustedHeLetsHisBowHandTurnOver) {
  Wear("Item-HuntingBow");
  Step(1);
  const Quat held = Bone(LeftHand).LocalRotation();
  Hero().Exhaustion().Exhaust();
  Step(0.6);
  EXPECT_NEAR(Angle(Bone(LeftHand).LocalRotation(), held), 45, 2);
}

TEST_F(HeroPose, HePantsButNotWhileHeIsFrozen) {
  auto heaveOfABreath = [] {
    float least = HeadAhead(), most = least;
    for (int i = 0; i < 15; ++i) {
      // Exhausting him again in each round keeps him from recovering during the 1.5 seconds of the
      // measurement.
      Hero().Exhaustion().Exhaust();
      Step(0.1);
      least = std::min(least, HeadAhead());
      most = std::max(most, HeadAhead());
    }
    return most - least;
  };
  heaveOfABreath();  // the first time, the hero still sinks into the pose
  EXPECT_GT(heaveOfABreath(), 0.03f);
  Hero().Animator()->SpeedScaler.Set("frozen", 0);
  EXPECT_LT(heaveOfABreath(), 0.001f);
}

TEST_F(HeroPose, TheWayThatHeCameWithoutLeaningIsNoJerkAfterwards) {
  PlayerWeightInertia& inertia = *Hero().Find<PlayerWeightInertia>();
  // While the influence is zero the hero is moved by 3 metres. The inertia has to keep following
  // him meanwhile, or the whole way would count as one jerk once the influence returns.
  inertia.TotalInfluenceScaler.Set("test", 0);
  Hero().Mover().Warp(Position() + Vec3{0, 0, 3});
  Step(2);
  inertia.TotalInfluenceScaler.Remove("test");
  Step(0.1);
  EXPECT_LT(inertia.NormalizedInertiaLoad(), 0.02f);
}

TEST_F(HeroPose, BothHandsHoldWhatNeedsBoth) {
  auto handsApart = [] {
    Step(1);
    return Distance(Bone(LeftHand).Position(), Bone(RightHand).Position());
  };
  Wear("Item-Rhomphaia");
  EXPECT_LT(handsApart(), 0.25f);
  Wear("Item-Xiphos");
  EXPECT_GT(handsApart(), 0.3f);
}
}  // namespace
