/*
 * Measures how the hero walks, dodges, falls, rides and dashes, by where he ends, what it costs
 * and which animation plays. SameAtAllFrameRates replays a movement at three frame rates and
 * compares the end points, so that motion can't come to depend on the length of a frame. Other
 * tests step to just before and just after a change, such as the end of a roll's protection. Falls
 * are started by warping him into the air, and gear or rings then change how such a fall or a roll
 * turns out.
 */
#include "engine/physics/character_controller.hpp"
#include "engine/render/skinned_renderer.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/mechanics/rings/passive_rings.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/props/moving_platform.hpp"
#include "tests/game/support/fight_test.hpp"

namespace {
struct HeroMovement : HeroTest {
  static PlayerMover& Mover() { return Hero().Mover(); }
  // Judged by the layer of the hero's object, which changes for as long as he is protected.
  static bool IsInvulnerable() { return Hero().Object().Layer() == Layers::Index("invulnerable-player"); }

  // Calls `play` at 30, 60 and 120 frames a second, each time with a new hero. Returns where the hero ended at 60.
  // `play` is given a function, `run(seconds)`, that lets time pass.
  template <class F> Vec3 SameAtAllFrameRates(F play, Vec3 start = {}) {
    std::vector<Vec3> ends;
    // 60 comes first, because the other two ends are compared with ends[0].
    for (int rate : {60, 30, 120}) {
      // `play` may have left the stick pushed, for example when a failed ASSERT returned from it
      // early. The next hero must not start with that.
      Push({});
      Step();
      SpawnHero(start);
      play([&](double seconds) {
        // Time is rounded to whole frames: 0.1 seconds are 3, 6 and 12 frames at 30, 60 and 120.
        for (int i = 0; i < RoundToInt(seconds * rate); ++i) FrameLoop::Step(1. / rate);
      });
      ends.push_back(Position());
      // Allows one hundredth of the way covered, so 0.04 for a way of 4.
      EXPECT_LE(Distance(ends.back(), ends[0]), 0.01f * Distance(ends[0], start))
          << "at " << rate << ": " << Position().Y << " up, " << Position().Z << " ahead; at 60: " << ends[0].Z;
    }
    return ends[0];
  }
};

TEST_F(HeroMovement, APressChangesHisPoseInTheVeryNextFrame) {
  Wear("Item-Xiphos");
  for (ControlId button : {LightAttack, HeavyAttack, Dodge, Block}) {
    // Lets the action of the last button end, so that he is back in normal movement before the
    // hand is measured.
    Step(2);
    const Transform& hand = Hero().Animator()->Animator().Bone(HumanBone::RightHand)->Tf();
    const Vec3 before = hand.Position();
    Tap(button);
    EXPECT_NE(Playing(), "Movement-Armed") << button.ToString();
    // The name of the state may change before the pose does, so the hand itself has to have moved.
    EXPECT_GT(Distance(hand.Position(), before), 1e-4f) << button.ToString();
  }
}

TEST_F(HeroMovement, WalksUpAndDownSlopesAndStairsWithoutLeavingTheGround) {
  // The upper end of this ramp lies at a height of about 1.15 and a Z of about 6.9, where the
  // landing begins.
  Box({0, 0, 4}, {4, 0.2f, 6.2f}, Quat::Euler(-20, 0, 0));
  // Half its height of 1.15 is the centre's Y, so the landing stands on the floor. It reaches from
  // Z 6.9 to 8.9.
  Box({0, 0.575f, 7.9f}, {4, 1.15f, 2});
  // Five steps whose tops go down by 0.19, from 0.95 to 0.19, with the last one ending at Z 10.9.
  // The centre is again at half the height.
  for (int i = 0; i < 5; ++i)
    Box({0, 0.475f - 0.095f * float(i), 9.1f + 0.4f * float(i)}, {4, 0.95f - 0.19f * float(i), 0.4f});
  float highest = 0;
  const Vec3 end = SameAtAllFrameRates([&](auto run) {
    Push({0, 1});
    // Four seconds in slices of 1/30, which are 1, 2 or 4 frames, so the ground check is made many
    // times on the way.
    for (int i = 0; i < 120; ++i) {
      run(1. / 30);
      highest = std::max(highest, Position().Y);
      ASSERT_TRUE(Mover().IsEffectivelyGrounded() && Playing() == "Movement-Unarmed") << Position().Z;
    }
    Push({});
    run(1);
  });
  // Shows that he went over the landing and not past it.
  EXPECT_GT(highest, 1.1f);
  EXPECT_GT(end.Z, 12);
  EXPECT_NEAR(end.Y, 0, 0.03f);
}

TEST_F(HeroMovement, DodgesAndDashesCoverTheSameWayAtAllFrameRates) {
  const Vec3 rolled = SameAtAllFrameRates([&](auto run) {
    Push({0, 1});
    // Holding for a set time keeps the press equally long at the three rates.
    Hold(Dodge);
    run(0.1);
    Push({});
    Release(Dodge);
    run(1.5);
  });
  EXPECT_NEAR(rolled.Z, 4, 0.7f);
  const Vec3 stepped = SameAtAllFrameRates([&](auto run) {
    // Without a direction the roll becomes a step back, hence the negative Z.
    Mover().DiveRoll();
    run(1.5);
  });
  EXPECT_NEAR(stepped.Z, -1.8f, 0.3f);
  const Vec3 dashed = SameAtAllFrameRates([&](auto run) {
    run(0.1);
    // 0.21 seconds aren't a whole number of frames at any of the rates (6.3, 12.6 and 25.2), yet
    // the dash must cover 3.5 exactly and not run over in its last frame.
    Mover().Dash({3.5f, 0, 0}, 0.21f).Detach();
    run(0.5);
  });
  EXPECT_NEAR(dashed.X, 3.5f, 0.01f);
}

TEST_F(HeroMovement, RidesPlatformsWhicheverWayTheyGoAndTakesNoFallFromIt) {
  for (Vec3 way : {Vec3{6, 0, 0}, Vec3{0, 4, 3}, Vec3{0, -4, 0}}) {
    const Vec3 start{0, 5, 0};
    Transform& platform = Box({}, {3, 0.4f, 3}).Tf();
    platform.Object().Add<MovingPlatform>();
    // The platform is 0.4 thick, so its centre lies 0.2 below the hero's feet. It has to be back
    // before the next hero is spawned, which is why `play` ends with this call.
    auto bringBack = [&] { platform.SetPosition(start - Vec3::Up * 0.2f); };
    bringBack();
    const Vec3 end = SameAtAllFrameRates(
        [&](auto run) {
          Tweens::Move(platform, platform.Position() + way, 2).Ease(Ease::InOutSine);
          run(2.2);
          EXPECT_EQ(Hero().Health()->NormalizedValue(), 1);
          EXPECT_EQ(Playing(), "Movement-Unarmed");
          bringBack();
        },
        start);
    EXPECT_LT(Distance(end, start + way), 0.03f);
    platform.Object().DestroyNow();
  }
}

TEST_F(HeroMovement, ARollCostsStaminaProtectsForHalfASecondAndTellsWhenItIsOver) {
  std::vector<std::string> told;
  Mover().DiveRolled.Add(&Hero(), [&](int price) { told.push_back(fmt::format("rolled for {}", price)); });
  Mover().DodgeEnded.Add(&Hero(), [&] { told.push_back("ended"); });
  const int stamina = Hero().Stamina().Value();
  Push({1, 0});
  Tap(Dodge);
  EXPECT_GT(Hero().Tf().Forward().X, 0.99f);
  EXPECT_EQ(Hero().Stamina().Value(), stamina - 10);
  // Completes when the next action may begin, which is later than the end of the protection: at
  // about 0.55 seconds he can be hit again, but the turn hasn't come.
  const Task<bool> turn = Mover().DodgeRunPoint.TryGetRunPoint().value();

  Step(0.4);
  EXPECT_TRUE(IsInvulnerable());
  Step(0.15);
  EXPECT_FALSE(IsInvulnerable() || turn.Done());
  EXPECT_TRUE(Finish(turn, 0.3));
  EXPECT_EQ(told, (std::vector<std::string>{"rolled for 10", "ended"}));
}

TEST_F(HeroMovement, ADodgeOutOfAStepBackCostsDoubleAndAPerfectOneNothing) {
  Hero().Stamina().SetMaxValue(100);
  Hero().Stamina().Restore();
  Tap(Dodge);
  // Waits for the step back to reach the point where another dodge may follow out of it.
  EXPECT_TRUE(Finish(Mover().DodgeRunPoint.TryGetRunPoint().value()));
  Tap(Dodge);
  // 100 less 10 for the step back and 20 for the dodge out of it.
  EXPECT_EQ(Hero().Stamina().Value(), 70);

  int escapes = 0;
  // The outer function is asked at the dodge and hands back the callback to run for a perfect one;
  // with it the dodge is free.
  Mover().PerfectDodge = {&Hero(), [&] { return Callback<void()>(&Hero(), [&] { ++escapes; }); }};
  Step(0.1);
  Tap(Dodge);
  EXPECT_EQ(Hero().Stamina().Value(), 70);
  EXPECT_EQ(escapes, 1);
}

TEST_F(HeroMovement, OneStepBackAfterAnotherLeavesNothingOpen) {
  for (int frames = 16; frames < 22; ++frames) {  // about when the dash of the first step begins
    Tap(Dodge);
    Step(frames * Frame);
    Tap(Dodge);
    EXPECT_TRUE(StepUntil([] { return Playing().starts_with("Movement"); }, 3));
    EXPECT_TRUE(Hero().Animator()->IsNot("dodge-interrupt")) << frames;
    // Refills what both dodges cost, so that a later round doesn't fail for lack of stamina.
    Hero().Stamina().Restore();
  }
}

TEST_F(HeroMovement, SprintsAtTwiceTheSpeedForStaminaAndSkidsToAHalt) {
  Push({0, 1});
  Step(1);
  const float walking = Length(Mover().PrevVelocity());
  const int stamina = Hero().Stamina().Value();
  Tap(Sprint);
  // One tap is enough to keep him sprinting while the stick is pushed. In 2 seconds it costs about
  // 4 stamina.
  Step(2);
  EXPECT_NEAR(Length(Mover().PrevVelocity()), 2 * walking, 0.05f);
  EXPECT_NEAR(Hero().Stamina().Value(), stamina - 4, 1);

  Push({});
  Step(0.2);
  EXPECT_EQ(Playing(), "Run To Stop");
  EXPECT_FALSE(Mover().IsSprinting());
  Step(0.5);
  EXPECT_EQ(Playing(), "Movement-Unarmed");
}

TEST_F(HeroMovement, TheHeightOfADropDecidesLandingAndDamage) {
  // Heights lie between the limits of the landings, so a changed limit shows up in the row next to
  // it. Harder landings begin before damage does: 1.25 still costs nothing, 1.5 costs 3.
  const struct {
    float Height;
    std::string_view State;
    int Damage;
  } drops[] = {{0.7f, "Movement-Unarmed", 0},
               {0.9f, "Armed-Land", 0},
               {1.1f, "OneHand_Base_Jump_End_1", 0},
               {1.25f, "OneHand_Base_Jump_End_2", 0},
               {1.5f, "OneHand_Base_Jump_End_3", 3},
               {2.2f, "OneHand_Base_Jump_End_4", 4},
               {3, "Falled", 23}};
  for (auto& drop : drops) {
    Hero().Health()->Restore();
    Mover().Warp({0, drop.Height, 0});
    // Gives him time to leave the ground; otherwise LastGrounded could still be true from before
    // the warp.
    Step(0.05);
    StepUntil([] { return Mover().LastGrounded(); });
    EXPECT_EQ(Playing(), drop.State) << drop.Height;
    EXPECT_EQ(Hero().Health()->MaxValue() - Hero().Health()->Value(), drop.Damage) << drop.Height;
    if (drop.State == "Falled") EXPECT_TRUE(StepUntil([] { return Playing() == "Armed-Getup1"; }));
    EXPECT_TRUE(StepUntil([] { return Playing() == "Movement-Unarmed"; }, 2));
  }
}

TEST_F(HeroMovement, LettingGoOfALedgeEndsInAHeavyLandingThatNeverHurts) {
  // Gear is added from round to round, so the load grows. The check after the loop makes sure that
  // it really became heavy enough to matter.
  for (const char* gear : {"", "Item-Hoplon", "Item-MyrmidonCuirass", "Item-Labrys"}) {
    SCOPED_TRACE(gear);
    if (*gear) Wear(gear);
    Step(1);
    const int health = Hero().Health()->Value();
    Mover().Warp({0, 0.5f, 0});
    // A drop of 0.5 would normally pass without a landing, as the 0.7 in the table above does.
    // Letting go plays the heavy one regardless of height.
    Mover().DropToGroundBelow();
    EXPECT_EQ(Playing(), "OneHand_Base_Jump_End_2");
    EXPECT_EQ(Hero().Health()->Value(), health);
  }
  EXPECT_GT(Hero().Stats().EquipLoadTier(), 0);
}

TEST_F(HeroMovement, WhoHasGotBelowAllGroundComesBackToWhereHeStood) {
  Step(1.5);
  // Moves the transform directly, to a point below the floor, so he falls with nothing to land on.
  Hero().Tf().SetPosition({3, -5, 0});
  ASSERT_TRUE(StepUntil([] { return Position().Y < -40; }, 5));
  EXPECT_TRUE(StepUntil([] { return Position().Y > -0.1f; }, 5));
  Step(1);
  EXPECT_LT(Length(Position()), 0.5f);
  EXPECT_EQ(Hero().Health()->NormalizedValue(), 1);
}

TEST_F(HeroMovement, GearMayTurnAFallOrAKnockDownIntoARoll) {
  // Allows every roll and notes whether a blow or a fall caused it.
  struct Sandals : Entity, IFallRoll {
    bool Allows(const FallingDown&) override { return true; }
    void Rolled(const FallingDown& fall) override { Blows.push_back(fall.IsBlow); }
    std::vector<bool> Blows;
  };
  const auto sandals = std::make_unique<Sandals>();
  Mover().FallRolls[sandals.get()] = sandals.get();
  Mover().Warp({0, 3, 0});
  EXPECT_TRUE(StepUntil([] { return Mover().IsFallRolling; }));
  EXPECT_TRUE(IsInvulnerable());
  Mover().KnockDown();  // does nothing while the hero rolls
  EXPECT_TRUE(StepUntil([] { return !Mover().IsFallRolling; }, 1));
  Step(0.5);

  const float before = Position().X;
  // The roll goes against the given direction: Right sends him more than 3 towards negative X.
  Mover().KnockDown(Vec3::Right);
  Step(1);
  EXPECT_LT(Position().X, before - 3);
  // A fall, then a blow. The knockdown during the roll left no entry.
  EXPECT_EQ(sandals->Blows, (std::vector{false, true}));
}

TEST_F(HeroMovement, InAShadowHePassesThroughEnemiesAndComesOutAsHeWas) {
  Dummy({0, 0, 2});
  const auto skin = Hero().Find<SkinnedRenderer>();
  const MaterialList own = skin->Materials();
  // The path is a function of the share of time gone by: 4 * 1 at the end puts him at Z 4, behind
  // the dummy at 2.
  const Task<> dash = Mover().ShadowDash(
      AssetRef<Material>("marker"),
      [](float share) {
        return Vec3{0, 0.01f, 4 * share};
      },
      0.2f);
  Step(0.1);
  EXPECT_TRUE(IsInvulnerable() && Mover().IsDashing() && skin->Materials() != own);
  Finish(dash);
  EXPECT_NEAR(Position().Z, 4, 0.01f);
  EXPECT_FALSE(IsInvulnerable() || Mover().IsDashing() || skin->Materials() != own);

  // Would bring him back to Z 0, but he is stopped in front of the dummy.
  Mover().Mover().Move({0, 0, -4});
  EXPECT_GT(Position().Z, 2.6f);  // without a dash, the enemy is in the hero's way
}

TEST_F(HeroMovement, RingsSoftenAHardFallAndTurnTheRollIntoADash) {
  FightTest::Carry<UM_Monolith>();
  Mover().Warp({0, 4, 0});
  // From 4 he would otherwise lie on the ground badly hurt, as the drop of 3 in the table shows.
  // The ring makes it a landing on his feet without damage.
  EXPECT_TRUE(StepUntil([] { return Playing() == "OneHand_Base_Jump_End_4"; }, 2));
  EXPECT_EQ(Hero().Health()->NormalizedValue(), 1);
  // The landing must be over before the dodge, or the press would meet a hero who is still busy.
  FightTest::StepUntilFree();

  FightTest::Carry<UM_Shadow>();
  Push({0, 1});
  Tap(Dodge);
  Push({});
  EXPECT_TRUE(Mover().IsDashing() && IsInvulnerable());
  Step(0.4);
  EXPECT_NEAR(Position().Z, 3.5f, 0.1f);
  EXPECT_EQ(Playing(), "Movement-Unarmed");
  EXPECT_FALSE(IsInvulnerable());
}
}  // namespace
