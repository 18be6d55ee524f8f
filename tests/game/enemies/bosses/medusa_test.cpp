/*
 * Fights Medusa frame by frame and checks her stone skin, her leaps away from melee, her gaze, her
 * arrow and her tail. Medusa() spawns her 7 m from an immortal hero. The tests then wound her with
 * Hit or Takes and recognise what she does by the name of the animation she shows, which StepUntil
 * waits for up to a limit. Renaming one of those animations therefore breaks these tests, or lets
 * the checks that expect nothing to happen pass for no reason.
 */
#include "engine/render/light.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/enemies/bosses/medusa/medusa_body_colliders.hpp"
#include "game/enemies/bosses/medusa/medusa_stone_skin.hpp"
#include "tests/game/enemies/enemy_test.hpp"

namespace {
struct MedusaTest : EnemyTest {
  // With 1000 points the quarters lie at 750, 500 and 250. The maximum is set before Restore so
  // that she is filled up to the new value.
  static AI& Medusa(int health = 1000) {
    Hero().Health()->SetImmortal(true);
    AI& medusa = Enemy("Enemy-Medusa", {0, 0, 7});
    medusa.Health()->SetMaxValue(health);
    medusa.Health()->Restore();
    Step(0.2);
    return medusa;
  }
  // The tail has a health pool of its own, on a part below her. The part must exist, since the
  // reference is followed without a check.
  static Health& TailOf(AI& medusa) {
    Ref<Health> tail;
    medusa.Object().Walk([&](SceneObject& part) {
      if (part.Name == "Lash1") tail = part.Find<Health>();
    });
    return *tail;
  }
  static int Takes(Health& pool, int damage) {
    const int before = pool.Value();
    pool.TakeDamage(damage, {&Hero().Object(), &Hero().Object()}, Tags{DamageType::Slash});
    Step(Frame);
    return before - pool.Value();
  }
};

TEST_F(MedusaTest, GrowsAStoneSkinAtEachQuarterOfHerHealth) {
  AI& medusa = Medusa();
  Health& body = *medusa.Health();
  EXPECT_EQ(Takes(body, 249), 249);
  EXPECT_EQ(Takes(body, 1), 1);  // the stone skin grows when 750 points are left
  // These values fit a quarter rounded up: 15 gives 3.75, so 4, and 5 gives 1.25, so 2. The tail
  // is protected by the same skin.
  EXPECT_EQ(Takes(body, 15), 4);
  EXPECT_EQ(Takes(body, 5), 2);
  EXPECT_EQ(Takes(TailOf(medusa), 15), 4);

  Step(10.2);
  EXPECT_EQ(Takes(body, 15), 15);
  // She has 729 points here, after losing 250, 6 and 15, and drops to 129. The blow itself lands
  // in full because the skin grows only after it.
  EXPECT_EQ(Takes(body, 600), 600);  // past a half and a quarter of her health at once
  Step(6);
  // Two quarters were passed at once but give one skin of the usual length: it still holds after 6
  // seconds and is gone after another 4.5.
  EXPECT_EQ(Takes(body, 10), 3);
  Step(4.5);
  EXPECT_EQ(Takes(body, 10), 10);
  EXPECT_EQ(Takes(body, 50), 50) << "there are three at most";
}

TEST_F(MedusaTest, LeavesAMeleeThatGoesAgainstHer) {
  struct Case {
    const char* Hits;
    int Damage, Count;
    DamageType Kind;
    bool Leaps, Gazes;
  };
  const Case cases[]{{"two blows", 10, 2, DamageType::Slash, false, false},
                     {"the third blow", 10, 3, DamageType::Slash, true, false},
                     {"magic doesn't count", 10, 4, DamageType::Fire, false, false},
                     {"a burst, also of magic", 80, 2, DamageType::Fire, true, true}};
  for (const Case& one : cases) {
    SCOPED_TRACE(one.Hits);
    // Each case needs a fresh scene with no blows counted yet. Pairing the calls in this order
    // leaves the last TearDown to the test framework.
    TearDown();
    SetUp();
    AI& medusa = Medusa();
    for (int i = 0; i < one.Count; ++i) {
      Hit(medusa, one.Damage, Hero().Object(), Tags{one.Kind});
      Step(Frame);
    }
    const auto leaps = [&] {
      constexpr std::string_view Leaps[]{"jump_RM", "jumpSmashAttack_RM", "stinger3HitComboAttack_RM"};
      return std::ranges::count(Leaps, Shows(medusa)) > 0;
    };
    EXPECT_EQ(StepUntil(leaps, 1.2), one.Leaps);
    if (one.Leaps) EXPECT_EQ(StepUntil([&] { return Shows(medusa) == "castStatueSpell"; }, 4.5), one.Gazes);
  }
}

TEST_F(MedusaTest, HerEyesStayShutOnceBlowsHaveDrivenHerOff) {
  AI& medusa = Medusa();
  const auto casts = [&] { return Shows(medusa) == "castStatueSpell"; };
  const auto strike = [&](int damage, int times) {
    for (int i = 0; i < times; ++i) {
      Hit(medusa, damage, Hero().Object(), Tags{DamageType::Slash});
      Step(Frame);
    }
  };
  // One blow of 150 makes her cast. The three light ones that follow are enough to drive her off
  // in the middle of it.
  strike(150, 1);
  ASSERT_TRUE(StepUntil(casts, 6));
  strike(10, 3);
  const Ref<Light> eyes = medusa.Object().FindBelow<Light>(true);
  ASSERT_TRUE(eyes);
  // The wait ends when the cast stops or the eyes light up, and the second check tells which it
  // was. Only lit eyes fail the test.
  EXPECT_FALSE(StepUntil([&] { return !casts() || eyes->Enabled(); }, 6) && eyes->Enabled());
}

TEST_F(MedusaTest, OneGazeMayFollowAnother) {
  AI& medusa = Medusa();
  const auto casts = [&] { return Shows(medusa) == "castStatueSpell"; };
  for (double seconds = 0; seconds < 23; seconds += 0.5) {  // the next gaze is due, but the hero is too far off
    medusa.Teleport({0, 0, 12});
    Step(0.5);
  }
  Hit(medusa, 150, Hero().Object(), Tags{DamageType::Slash});  // this wound also causes a gaze
  ASSERT_TRUE(StepUntil(casts, 6));
  // By now a gaze is due both by time and by the wound. Once the hero is near enough again, the
  // casting has to come to an end.
  medusa.Teleport({0, 0, 7});
  EXPECT_TRUE(StepUntil([&] { return !casts(); }, 15)) << "she waits for ever";
}

TEST_F(MedusaTest, AHeavyBlowTakesTheArrowFromHerHand) {
  AI& medusa = Medusa();
  Ref<SceneObject> arrow;
  medusa.Object().Walk([&](SceneObject& part) {
    if (part.Name == "arrowPreview") arrow = &part;
  });
  ASSERT_TRUE(arrow);
  // This condition also steers her: whenever she has engaged and come within 5 m, it puts her back
  // at 7 m, until the arrow appears in her hand.
  const auto takesArrow = [&] {
    const bool hasEngaged = Shows(medusa) != "Move";
    if (hasEngaged && medusa.IsTargetWithin(5)) medusa.Teleport({0, 0, 7});  // too far off for her claws
    return arrow->ActiveSelf();
  };
  ASSERT_TRUE(StepUntil(takesArrow, 120));
  constexpr auto SlamsDown = AnimationTags::Tag::HeavyAttack | AnimationTags::Tag::SlamDown;
  // The damage is only 1, so it must be the tags of a heavy slam that interrupt her, not the size
  // of the wound.
  Hit(medusa, 1, Hero().Object(), {DamageType::Fire, AnimationTags{.Tags = SlamsDown}});
  Step(0.2);
  EXPECT_NE(Shows(medusa), "shootArrowAllInOne");
  EXPECT_FALSE(arrow->ActiveSelf());
}

TEST_F(MedusaTest, LosesHerTailAndFightsOn) {
  AI& medusa = Medusa();
  TailOf(medusa).Kill();
  Step(0.5);
  EXPECT_EQ(medusa.Health()->Value(), 1000);
  // Three slashes of 10 make her leap away while she has her tail, as in the case of the third
  // blow above. Without it she must answer with her claws.
  for (int i = 0; i < 3; ++i) {
    Hit(medusa, 10, Hero().Object(), Tags{DamageType::Slash});
    Step(Frame);
  }
  EXPECT_TRUE(StepUntil([&] { return Shows(medusa) == "Claws2HitComboForward_RM"; }, 2))
      << "she has no tail to leap with";
}

TEST_F(MedusaTest, HerTailSweepsAwayOnlyAcross) {
  const struct {
    Vec3 Velocity;
    // Only the speed along the tail's own Z axis counts, in either direction, with a threshold
    // above 4.9 and not above 6. The last case moves at over 6 in total but only at 2 along Z.
    bool Sweeps;
  } cases[]{{{0, 0, 6}, true}, {{0, 0, -6}, true}, {{0, 0, 4.9f}, false}, {{6, 0, 0}, false}, {{0, 6, 2}, false}};
  for (const auto& [velocity, sweeps] : cases) {
    auto& tail = Hero().Object().InScene()->Create("tail").Add<MedusaAi_TailCollider>();
    // The tail is moved by position alone, so its speed has to be worked out from one frame to the
    // next.
    for (int i = 0; i < 3; ++i) {
      tail.Tf().SetPosition(tail.Tf().Position() + velocity * float(Frame));
      Step(Frame);
    }
    EXPECT_EQ(tail.SweepsAway(), sweeps) << velocity.X << " " << velocity.Y << " " << velocity.Z;
  }
}
}  // namespace
