/*
 * Checks the lasting statuses that powers put on enemies: what each blocks, how keys share it, and
 * that the enemy fights on afterwards. A table lets one test run every kind through the same
 * steps, while others look at poses, facing, time stop and stone more closely. IsFree is their
 * common measure for an enemy on whom no block is left. The last test takes nearly all enemy
 * templates through terror and blindness and wants each to hurt the hero again.
 */
#include "engine/assets/late_content.hpp"
#include "engine/render/renderer.hpp"
#include "game/combat/damage/damager.hpp"
#include "game/enemies/bosses/hydra/hydra_ai.hpp"
#include "game/enemies/framework/states/ai_states_builder.hpp"
#include "game/mechanics/enemies/enemy_reactions.hpp"
#include "game/mechanics/statuses/enemy_blindness.hpp"
#include "game/mechanics/statuses/enemy_facing_lock.hpp"
#include "game/mechanics/statuses/enemy_frenzy.hpp"
#include "game/mechanics/statuses/enemy_petrification.hpp"
#include "game/mechanics/statuses/enemy_stand.hpp"
#include "game/mechanics/statuses/enemy_terror.hpp"
#include "game/mechanics/statuses/enemy_time_stop.hpp"
#include "tests/game/enemies/enemy_test.hpp"

namespace {
constexpr Color Blue{0.5f, 0.5f, 1, 1};

struct EnemyStatusesTest : EnemyTest {
  void SetUp() override {
    EnemyTest::SetUp();
    // The hero is struck in many of these fights. He may lose health, which the tests watch for,
    // but must not die of it.
    Hero().Health()->SetImmortal(true);
    Victim = &Statue("Enemy-Zombie", {0, 0, 8});
  }
  // Makes an enemy that, unlike a statue, fights the hero. The 1000 health let it last through a
  // test, and half a second passes before it is handed over.
  static AI& Fighter(std::string_view address, Vec3 position = {0, 0, 5}) {
    AI& enemy = Enemy(address, position, {{.Name = "target-player"}, {.Name = "health", .Int = 1000}});
    Step(0.5);
    return enemy;
  }
  // True only when none of the blocks that the statuses set is active. A new kind of block has to
  // be added here, or the tests won't notice when a status leaves it behind.
  static bool IsFree(const AI& enemy) {
    return !enemy.AttacksBlocked() && !enemy.TurnsBlocked() && !enemy.IsTimeStopped() && !enemy.HitsOwnSide() &&
           !enemy.MovementDeactivator.IsActive() && !enemy.TargetFinder()->Blindness.IsActive();
  }

  Ref<AI> Victim;  // the one that frenzied enemies attack
};

// One row for each status. HoldsTheBig tells whether the brute can be held by it, TakesTwoKeys
// whether a second key is accepted while the first still holds. Begin and End are plain function
// pointers, so the lambdas in the table can't capture anything; what they need comes in as
// arguments.
struct StatusKind {
  std::string_view Name;
  bool HoldsTheBig, TakesTwoKeys;
  bool (*Begin)(AI& enemy, ::Name key, AI& other);
  void (*End)(AI& enemy, ::Name key);
};
// Blindness and stone get 60 seconds, far longer than the steps between Begin and End, so that
// they end by their key and not by running out.
constexpr StatusKind Kinds[] = {
    {"stand", true, true, [](AI& enemy, Name key, AI&) { return EnemyStand::Begin(&enemy, key); },
     [](AI& enemy, Name key) { EnemyStand::End(&enemy, key); }},
    {"terror", true, false, [](AI& enemy, Name key, AI&) { return EnemyTerror::Begin(&enemy, key); },
     [](AI& enemy, Name key) { EnemyTerror::End(&enemy, key); }},
    {"blindness", true, true, [](AI& enemy, Name key, AI&) { return EnemyBlindness::Blind(&enemy, key, 60); },
     [](AI& enemy, Name key) { EnemyBlindness::End(&enemy, key); }},
    {"frenzy", true, true, [](AI& enemy, Name key, AI& other) { return EnemyFrenzy::Begin(&enemy, key, &other); },
     [](AI& enemy, Name key) { EnemyFrenzy::End(&enemy, key); }},
    {"time stop", false, true, [](AI& enemy, Name key, AI&) { return EnemyTimeStop::TryStop(&enemy, key, Blue); },
     [](AI& enemy, Name key) { EnemyTimeStop::Release(&enemy, key); }},
    {"stone", false, false,
     [](AI& enemy, Name key, AI&) { return EnemyPetrification::TryPetrify(&enemy, key, 60, nullptr); },
     [](AI& enemy, Name key) { EnemyPetrification::End(&enemy, key); }},
    {"facing", true, true, [](AI& enemy, Name key, AI&) { return EnemyFacingLock::Lock(&enemy, key, {}); },
     [](AI& enemy, Name key) { EnemyFacingLock::Unlock(&enemy, key); }},
};
}  // namespace

TEST_F(EnemyStatusesTest, EachKeyEndsOnlyItsOwnPartAndDeathEndsAll) {
  for (std::string_view address : {"Enemy-Satyr", "Enemy-Hound", "Enemy-SatyrBrute"}) {
    AI& enemy = Fighter(address);
    const bool isBig = address == "Enemy-SatyrBrute";
    for (const StatusKind& kind : Kinds) {
      SCOPED_TRACE(std::string(address) + ", " + std::string(kind.Name));
      // The status before may have left the enemy lying or stunned, which could make the next
      // Begin refuse for a reason that isn't tested here.
      StepUntil([&] { return !enemy.IsKnockedDown() && !enemy.IsBlockStunned(); });
      const bool holds = !isBig || kind.HoldsTheBig;
      EXPECT_EQ(kind.Begin(enemy, "a", *Victim), holds);
      if (!holds) continue;
      // Terror and stone refuse "b" while "a" holds; the other kinds take it as a second holder.
      EXPECT_EQ(kind.Begin(enemy, "b", *Victim), kind.TakesTwoKeys);
      Step(0.2);
      EXPECT_FALSE(IsFree(enemy));
      // Ending a key that never began must change nothing. For kinds with two keys, the enemy is
      // then still held by "b" after "a" has gone.
      kind.End(enemy, "never");
      if (kind.TakesTwoKeys) {
        kind.End(enemy, "a");
        Step(0.2);
        EXPECT_FALSE(IsFree(enemy));
        kind.End(enemy, "b");
      } else {
        kind.End(enemy, "a");
      }
      EXPECT_TRUE(IsFree(enemy));
    }
    Hero().Health()->Restore();
    // The hero has just been healed to the full, so a value below 1 means that a blow has landed
    // since. The enemy has 20 seconds for it.
    EXPECT_TRUE(StepUntil([&] { return Hero().Health()->NormalizedValue() < 1; }, 20)) << address << " fights on";

    // Puts several statuses on the enemy at once, whatever Begin answers, so that its death has to
    // lift them all together.
    for (const StatusKind& kind : Kinds)
      if (kind.Name != "stone") kind.Begin(enemy, kind.Name == "stand" ? Name("c") : Name("a"), *Victim);
    enemy.Health()->Kill();
    Step(3 * Frame);
    EXPECT_FALSE(enemy.AttacksBlocked() || enemy.TurnsBlocked() || enemy.IsTimeStopped() || enemy.HitsOwnSide());
    EXPECT_TRUE(enemy.MovementDeactivator.IsActive()) << "the dead don't walk";
    // Clears the place, since the next enemy is set on the same spot.
    enemy.Object().DestroyNow();
    Step();
  }
}

TEST_F(EnemyStatusesTest, AStandShowsTheFirstPoseAndComesBackToIt) {
  AI& satyr = Fighter("Enemy-Satyr");
  // "a" brings no pose, so the first pose is the one of "b", and "c" can't replace it.
  EXPECT_TRUE(EnemyStand::Begin(&satyr, "a"));
  EXPECT_TRUE(EnemyStand::Begin(&satyr, "b", "Fear"));
  EXPECT_FALSE(EnemyStand::Begin(&satyr, "b"));
  Step(0.5);
  EXPECT_EQ(Shows(satyr), "Fear");
  EnemyStand::Begin(&satyr, "c", "stun");
  Step(0.5);
  EXPECT_EQ(Shows(satyr), "Fear") << "the first pose stays";

  EnemyStand::Recoil(&satyr, "b", "Armed-GetHit-F1", 0.3f);
  Step(0.2);
  EXPECT_EQ(Shows(satyr), "Armed-GetHit-F1");
  Step(0.5);
  EXPECT_EQ(Shows(satyr), "Fear");

  // When "b" goes, the pose of "c" is next. When "c" goes, only "a" is left, which has no pose:
  // the satyr idles but is still held until "a" ends too.
  EnemyStand::End(&satyr, "b");
  EXPECT_EQ(Shows(satyr), "stun");
  EnemyStand::End(&satyr, "c");
  EXPECT_EQ(Shows(satyr), "Neutral Idle");
  EnemyStand::End(&satyr, "a");
  EXPECT_TRUE(IsFree(satyr));

  EnemyStand::Begin(&satyr, "a", "Fear");
  Step(0.5);
  // The hold keeps the enemy from leaving its pose, so ending the last key takes visible effect
  // only after the hold is lifted.
  satyr.FinisherHold.Activate("test");
  EnemyStand::End(&satyr, "a");
  EXPECT_EQ(Shows(satyr), "Fear") << "it can't leave the pose yet";
  satyr.FinisherHold.TryDeactivate("test");
  Step(2 * Frame);
  EXPECT_NE(Shows(satyr), "Fear");
}

TEST_F(EnemyStatusesTest, AFacingIsTurnedToAndHandedOver) {
  AI& boar = Fighter("Enemy-Boar");
  // The angle has no sign: 90 may mean left or right, and 0 means along world forward.
  auto yaw = [&] { return Angle(boar.Tf().Forward(), Vec3::Forward); };
  EnemyFacingLock::Lock(&boar, "a", Quat::Euler(0, 90, 0));
  Step();
  EXPECT_NEAR(yaw(), 90, 0.5);
  // The newer key wins and turns the boar within 0.4 seconds. After 0.2 it is about halfway from
  // 90 to 0, hence 45 with a wide tolerance.
  EnemyFacingLock::Lock(&boar, "b", {}, 0.4f);
  Step(0.2);
  EXPECT_NEAR(yaw(), 45, 10);
  Step(0.5);
  EXPECT_NEAR(yaw(), 0, 0.5);
  EXPECT_TRUE(EnemyFacingLock::IsBehind(&boar, boar.Tf().Position() - Vec3::Forward));
  EnemyFacingLock::Unlock(&boar, "b");
  Step(0.3);
  EXPECT_NEAR(yaw(), 90, 0.5) << "the other key's again";
  EnemyFacingLock::Unlock(&boar, "a");
  EXPECT_FALSE(EnemyFacingLock::IsLocked(&boar));
}

TEST_F(EnemyStatusesTest, ATimeStopFreezesTheMoveAndTintsTheBody) {
  AI& satyr = Fighter("Enemy-Satyr");
  const Ref<Renderer> skin = satyr.FindBelow<Renderer>();
  ASSERT_TRUE(EnemyTimeStop::TryStop(&satyr, "a", Blue));
  Step(Frame);
  const Vec3 place = satyr.Tf().Position();
  // Taken one frame after the stop began and compared exactly a second later, so even the slowest
  // animation would fail the test.
  const float moment = satyr.Animator()->Animator().Current(0).NormalizedTime;
  Step(1);
  EXPECT_EQ(satyr.Animator()->Animator().Current(0).NormalizedTime, moment);
  EXPECT_LT(Distance(place, satyr.Tf().Position()), 0.01);
  EXPECT_EQ(skin->Overrides(0)->Get<Color>("_BaseColor")->B, 1);

  satyr.FinisherHold.Activate("test");
  Step(2 * Frame);
  EXPECT_TRUE(IsFree(satyr)) << "a finisher ends it";
  // The tint has to be removed altogether, not just set back to another color.
  EXPECT_FALSE(skin->Overrides(0));
}

TEST_F(EnemyStatusesTest, StoneLastsAsLongAsItWasAskedFor) {
  AI& satyr = Fighter("Enemy-Satyr");
  const int health = satyr.Health()->Value();
  ASSERT_TRUE(EnemyPetrification::TryPetrify(&satyr, "a", 2, nullptr));
  // Stands just before the end of the two seconds, and the next step just after it, at 2.1.
  Step(1.9);
  EXPECT_TRUE(satyr.IsPetrified() && EnemyPetrification::IsStoneOf(&satyr, "a"));
  Step(0.2);
  EXPECT_TRUE(!satyr.IsPetrified() && IsFree(satyr));
  EXPECT_EQ(satyr.Health()->Value(), health);
}

TEST_F(EnemyStatusesTest, EveryKindCanCowerAndFallAndThenFightsOn) {
  // Heals the hero first, so that an earlier wound can't pass for a new one.
  auto hurtsHero = [] {
    Hero().Health()->Restore();
    return StepUntil([] { return Hero().Health()->NormalizedValue() < 1; }, 40);
  };
  Victim->Object().DestroyNow();
  int kinds = 0;
  LateContent::ReadRest();
  for (const auto& entry : Assets::All()) {
    const Ref<Template> kind = entry->Object.As<Template>();
    // Leaves out templates labelled as parts. The next condition also drops those that lack an AI
    // or a states builder, as they couldn't fight on their own.
    if (!kind || !kind->Address().starts_with("Enemy-") || std::ranges::count(entry->Labels, "part")) continue;
    if (!kind->Get<AI>() || !kind->Get<IAIStatesBuilder>() || kind->Get<HydraAi>())
      continue;  // a hydra stays hidden until it has arrived
    SCOPED_TRACE(kind->Address());
    ++kinds;
    // The fight before may have moved the hero, and each enemy is meant to begin 2.5 units away
    // from him.
    Hero().Tf().SetPosition({});
    AI& enemy = Fighter(kind->Address(), {0, 0, 2.5f});
    EXPECT_TRUE(EnemyStand::StandStateOf(enemy.Animator()->Animator()));
    for (Name state : {EnemyStand::FearState, EnemyReactions::FallBackwardState, EnemyReactions::FallForwardState,
                       EnemyReactions::SlamDownState, EnemyReactions::StunState})
      EXPECT_TRUE(EnemyReactions::HasState(&enemy, state)) << state.Text();

    ASSERT_TRUE(hurtsHero());
    EnemyTerror::Begin(&enemy, "a");
    // Both statuses use the key "a" without disturbing each other. The blindness runs out by
    // itself within the 1.2 seconds, the terror has to be ended.
    EnemyBlindness::Blind(&enemy, "a", 1);
    Step(1.2);
    EnemyTerror::End(&enemy, "a");
    EXPECT_TRUE(hurtsHero()) << "in " << Shows(enemy);
    enemy.Object().DestroyNow();
    Step();
  }
  // Without this the test would also pass if the filter above let no template through.
  EXPECT_GT(kinds, 30);
}
