/*
 * Plays the rogue's finishing moves on a single victim and checks which animation starts, what the
 * victim loses and that nobody stays locked afterwards. A test usually learns a mastery, calls
 * Meet to spawn the victim and taps the heavy attack, whose animation tells whether the finisher
 * or the plain swing was chosen. The helpers read the shared Victim, so Meet has to come before
 * them. The test at the end needs no fight: it checks how a backstab's damage is divided among its
 * blows.
 */
#include "game/combat/damage/hit_tags.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/masteries/moves/defence/player_perfect_dodge.hpp"
#include "game/masteries/moves/finishers/player_backstab.hpp"
#include "game/masteries/moves/finishers/player_coup_de_grace.hpp"
#include "game/masteries/moves/stealth/player_silent_kill.hpp"
#include "game/masteries/rogue/rogue_hit_tags.hpp"
#include "game/mechanics/enemies/enemy_reactions.hpp"
#include "game/player/attack/player_execution.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/movement/player_mover.hpp"
#include "tests/game/support/fight_test.hpp"

namespace {
class Finishers : public FightTest {
 protected:
  // Meet puts the victim in front of the hero along Forward, so a victim that looks Forward shows
  // him its back.
  static constexpr Vec3 Away = Vec3::Forward, ToHero = -Vec3::Forward;

  void SetUp() override {
    FightTest::SetUp();
    Wear("Item-Xiphos");
  }
  void Meet(std::string_view kind, Vec3 facing, int health = 500) {  // spawns a victim that doesn't fight back
    Victim = Spawn(kind, {0, 0, 1.3f}, Quat::Look(facing)).Find<AI>();
    Victim->AttackBlocker.Activate(&Hero());
    Victim->Health()->SetMaxValue(health);
    // Restoring after the new maximum is set fills the victim up to it, so Lost() counts from 0.
    Victim->Health()->Restore();
    Step();
  }
  // Call it after Meet and with the coup de grace learned. It returns void because the ASSERT
  // macros need that, and a failed one leaves only this helper: the calling test goes on.
  void StrikeTheFallen() {
    ASSERT_TRUE(EnemyReactions::TryKnockDown(Hero(), Victim, true));
    Step(1);
    // The position is read after the fall, so the hero ends up one metre from where the victim
    // lies now, looking at it from the -Z side.
    Hero().Mover().Warp(Victim->Tf().Position() - Vec3::Forward);
    Step(0.1);
    Tap(HeavyAttack);
    ASSERT_EQ(Playing(), "rogue_coup_de_grace_stab");
  }
  int Lost() const { return Victim->Health()->MaxValue() - Victim->Health()->Value(); }
  std::string_view PlayedByVictim() const { return Victim->Animator()->GetCurrentAnimation().Text(); }
  static bool IsHushing() { return Hero().Find<PlayerSilentKill>()->IsHushing(); }
  static bool IsExecuting() { return Hero().Find<PlayerExecution>()->IsExecuting(); }

  // Tests as false once its object is destroyed, which is how the tests below find out whether
  // there is still a victim to check.
  Ref<AI> Victim;
};

TEST_F(Finishers, AStabInTheBackIsPlayedByTwo) {
  Learn("Mastery-Rogue-Backstab", 3);
  Meet("Enemy-Satyr", Away);
  Tap(HeavyAttack);
  EXPECT_EQ(Playing(), "core_main_backstab_01");
  EXPECT_EQ(PlayedByVictim(), "core_main_backstab_victim_01");
  Step(0.7);
  EXPECT_GT(Lost(), 30);
  EXPECT_TRUE(StepUntilFree());
  EXPECT_FALSE(IsExecuting());
  EXPECT_TRUE(StepUntil([&] { return PlayedByVictim() == "core_main_backstab_getup_180_01"; }));
}

TEST_F(Finishers, TheOnlyBladeStabsFromWhicheverHandHoldsIt) {
  Learn("Mastery-Rogue-Backstab", 1);
  Hero().Equipment().EquipSecondaryHand(Give("Item-BronzeDagger"));
  // With the right hand emptied, the dagger in the secondary hand is the only blade left. The stab
  // must still happen, but in a different animation state from the one that the right hand plays.
  Hero().Equipment().ActiveRightArmSlot()->Equip(nullptr);
  Step(1);
  Meet("Enemy-Satyr", Away);
  Tap(HeavyAttack);
  EXPECT_EQ(Playing(), "core_main_backstab_01 0");
}

TEST_F(Finishers, AFaceIsNoBackAndNeitherIsWhatWasNeverLearned) {
  // The first half shows a back to a hero who hasn't learned the backstab, the second a face to
  // one who has. Either condition alone must give the plain heavy attack.
  Meet("Enemy-Satyr", Away);
  Tap(HeavyAttack);
  EXPECT_EQ(Playing(), "Hero-Heavy-1");
  ASSERT_TRUE(StepUntilFree());

  Victim->Object().DestroyNow();
  Learn("Mastery-Rogue-Backstab", 1);
  Meet("Enemy-Satyr", ToHero);
  Tap(HeavyAttack);
  EXPECT_TRUE(Playing().starts_with("Hero-Heavy")) << Playing();
}

TEST_F(Finishers, BeastsGetAHarderSwing) {
  int lost[2];
  // The level is also the index into lost: the swing at level 0 is the measure for the one at
  // level 1. If the first takes 40, the second must take 58 to 62. The animation is the plain one
  // both times, so only the damage tells them apart.
  for (int level : {0, 1}) {
    Learn("Mastery-Rogue-Backstab", level);
    Meet("Enemy-Boar", Away);
    Tap(HeavyAttack);
    EXPECT_EQ(Playing(), "Hero-Heavy-1");
    ASSERT_TRUE(StepUntilFree());
    lost[level] = Lost();
    Victim->Object().DestroyNow();
    Step(2);
  }
  EXPECT_NEAR(lost[1], lost[0] * 1.5, 2);
}

TEST_F(Finishers, WhoKnowsNothingOfTheHeroDiesSilently) {
  Learn("Mastery-Rogue-SilentKill");
  // With 5000 health the victim can't be brought down by ordinary damage, so its death shows that
  // the silent kill worked.
  Meet("Enemy-Satyr", Away, 5000);
  Tap(HeavyAttack);
  EXPECT_EQ(Playing(), "core_main_backstab_01");
  EXPECT_TRUE(IsHushing());
  Step(0.7);
  EXPECT_FALSE(Victim->Health()->IsAlive());
  Step(0.1);
  EXPECT_FALSE(IsHushing());

  Step(2);
  Meet("Enemy-Satyr", Away, 5000);
  // Only the target differs from the first half: a victim that has noticed the hero gets a plain
  // heavy attack, even from behind.
  Victim->TargetFinder()->SetTarget(&Hero().Object());
  Tap(HeavyAttack);
  EXPECT_TRUE(Playing().starts_with("Hero-Heavy")) << Playing();
}

// At any moment the victim may vanish, and so may the weapon.
TEST_F(Finishers, AStabThatLosesHalfOfItHoldsNobody) {
  Learn("Mastery-Rogue-SilentKill");
  for (const bool losesVictim : {true, false}) {
    for (const double after : {0.05, 0.3}) {
      // The weapon may have been destroyed in the run before, so each of the four runs starts with
      // a new one.
      Wear("Item-Xiphos");
      ASSERT_TRUE(StepUntilFree());
      Meet("Enemy-Satyr", Away, 5000);
      Tap(HeavyAttack);
      ASSERT_TRUE(IsHushing());
      Step(after);
      if (losesVictim)
        Victim->Object().DestroyNow();
      else
        Hero().Equipment().ActiveRightArmSlot()->Instance()->Object().DestroyNow();
      ASSERT_TRUE(StepUntil([] { return !IsExecuting(); }, 3));
      ASSERT_TRUE(StepUntilFree());
      EXPECT_FALSE(IsHushing());
      if (Victim) {
        // A victim that outlives the broken stab must not be left blinded.
        EXPECT_FALSE(Victim->TargetFinder()->Blindness.IsActive());
        Victim->Object().DestroyNow();
      }
      Step(1);
    }
  }
}

TEST_F(Finishers, ADodgedEnemyIsStabbedFromAnySide) {
  Learn("Mastery-Rogue-AnswerFromTheShadow", 1);
  Meet("Enemy-Satyr", Vec3::Right);
  // Raising the event by hand stands for a real dodge, so no blow has to be timed. The victim
  // looks sideways, which means that its back can't be the reason for the stab.
  Hero().Find<PlayerPerfectDodge>()->Dodged.Raise(*Victim);
  Tap(HeavyAttack);
  EXPECT_EQ(Playing(), "core_main_backstab_01");
  ASSERT_TRUE(StepUntilFree());
  // After the stab and two more seconds the chance is gone, and the same tap is a plain heavy
  // attack again.
  Step(2);
  Tap(HeavyAttack);
  EXPECT_TRUE(Playing().starts_with("Hero-Heavy")) << Playing();
}

TEST_F(Finishers, TheFallenAreFinished) {
  Learn("Mastery-Rogue-CoupDeGrace", 1);
  Meet("Enemy-Satyr", ToHero, 5000);
  Tap(HeavyAttack);
  EXPECT_EQ(Playing(), "Hero-Heavy-1");
  ASSERT_TRUE(StepUntilFree());
  StrikeTheFallen();
  // During the move the animation's root motion is scaled to 0, so it can't carry the hero away.
  // The scale has to be 1 again once he is free.
  EXPECT_EQ(Hero().Mover().RootMotionScaler.Multiplier(), 0);
  Step(0.8);
  EXPECT_FALSE(Victim->Health()->IsAlive());
  ASSERT_TRUE(StepUntilFree());
  EXPECT_EQ(Hero().Mover().RootMotionScaler.Multiplier(), 1);
  EXPECT_FALSE(Hero().Find<PlayerCoupDeGrace>()->IsStriking());
  EXPECT_FALSE(IsHushing());
}
TEST_F(Finishers, ADaggerFindsTheGapsOfTheHelplessOnly) {
  Learn("Mastery-Rogue-BetweenThePlates", 3);
  Meet("Enemy-Satyr", Away);
  // Asks for the armour bypass with a damage event made by hand, so the weapon and the tags can be
  // varied without striking a blow.
  auto passes = [&](std::string_view weapon, Tags hit) {
    Wear(weapon);
    const auto args = Make<DamageValidationEventArgs>();
    args->Sender = Victim->Health();
    args->Damager = &Hero().Equipment().ActiveRightArmSlot()->Instance()->Object();
    args->Owner = &Hero().Object();
    args->CustomData = std::move(hit);
    return CharacterBase::ArmourBypassOf(*args);
  };
  // The bypass needs a dagger, piercing damage and a helpless victim. Each of the three checks
  // after this one takes away one of these and must get 0.
  EXPECT_EQ(passes("Item-BronzeDagger", {DamageType::Pierce, BackstabHitTag{}}), 1);
  EXPECT_EQ(passes("Item-BronzeDagger", {DamageType::Slash, BackstabHitTag{}}), 0);
  EXPECT_EQ(passes("Item-Xiphos", {DamageType::Pierce, BackstabHitTag{}}), 0);
  EXPECT_EQ(passes("Item-BronzeDagger", {DamageType::Pierce}), 0);
  ASSERT_TRUE(EnemyReactions::TryKnockDown(Hero(), Victim));
  Step(0.1);
  // Being knocked down makes the victim helpless as well, so the hit that got 0 above now passes
  // without the backstab tag.
  EXPECT_EQ(passes("Item-BronzeDagger", {DamageType::Pierce}), 1);
}

// Whatever vanishes or dies in the middle of the move, nobody stays frozen, mute or rooted.
TEST_F(Finishers, ACoupDeGraceThatIsCutShortHoldsNobody) {
  Learn("Mastery-Rogue-CoupDeGrace", 1);
  // The lambdas capture nothing, as plain function pointers require, and get the victim as an
  // argument. The hero's death stands last because the other runs need him alive.
  void (*const ends[])(Ref<AI>) = {
      [](Ref<AI> victim) { victim->Object().DestroyNow(); },
      [](Ref<AI>) { Hero().Equipment().ActiveRightArmSlot()->Instance()->Object().DestroyNow(); },
      [](Ref<AI>) { Hero().Health()->Kill(); },
  };
  for (const auto end : ends) {
    Wear("Item-Xiphos");
    Meet("Enemy-Satyr", ToHero, 5000);
    StrikeTheFallen();
    Step(0.2);
    end(Victim);
    Step(2);
    EXPECT_FALSE(Hero().Find<PlayerCoupDeGrace>()->IsStriking());
    EXPECT_FALSE(IsHushing());
    EXPECT_EQ(Hero().Mover().RootMotionScaler.Multiplier(), 1);
    if (Victim) {
      // Full health shows that the move was cut short before its blow landed, and that no late
      // damage came in the two seconds after.
      EXPECT_EQ(Victim->Health()->Value(), 5000);
      EXPECT_EQ(Victim->Animator()->SpeedScaler.Multiplier(), 1);
      Victim->Object().DestroyNow();
    }
  }
}
}  // namespace

TEST(PlayerBackstab, SharesTheDamageAmongItsBlows) {
  // Builds the hit data for one of three blows, the first of which takes half of the damage. The
  // result is empty if the data has no FinisherStageTag.
  auto stage = [](int index, bool kicks, bool kills, bool isSure) {
    const Tags data = PlayerBackstab::StageHitData(nullptr, isSure, false, kills, {index, 3, kicks}, 0.5f);
    const auto* tag = data.Get<FinisherStageTag>();
    return tag ? std::optional(*tag) : std::nullopt;
  };
  EXPECT_EQ(stage(0, false, false, false)->Share, 0.5f);
  // The blows after the first share the rest equally: (1 - 0.5) / 2 = 0.25.
  EXPECT_EQ(stage(1, false, false, false)->Share, 0.25f);
  EXPECT_EQ(stage(2, false, false, false)->Share, 0.25f);
  // A blow before the last must not kill, or the victim would die before the move is over.
  EXPECT_TRUE(stage(1, false, false, false)->SparesLife);
  EXPECT_FALSE(stage(2, false, false, false)->SparesLife);
  EXPECT_EQ(stage(2, false, true, false)->HealthLeft, 0);
  EXPECT_FALSE(stage(2, false, true, true));  // the last blow of a sure kill has no FinisherStageTag, except a kick
  EXPECT_TRUE(stage(2, true, true, true)->HidesNumber);
}
