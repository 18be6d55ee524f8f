// The moves and rules of skeletons, soldiers, fish-men, ghosts and giants.
#include <set>

#include "engine/navigation/nav_piece.hpp"
#include "engine/render/skinned_renderer.hpp"
#include "game/animation/character_animator.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/enemies/giants/marble_statue_ai.hpp"
#include "game/enemies/humanoids/fishmen/fishman_water_leap.hpp"
#include "game/enemies/humanoids/fishmen/fishmen_ai_melee.hpp"
#include "game/enemies/humanoids/skeletons/summoned_skeleton_voice.hpp"
#include "game/player/attack/kick_tags.hpp"
#include "game/player/defence/block_tags.hpp"
#include "game/world/gates/gates.hpp"
#include "tests/game/enemies/enemy_test.hpp"

namespace {
// Gives the tests an enemy with chosen weapons, a wait for a named animation and the health a
// character has lost. The tests mostly observe from outside: they step the scene, read the
// animation shown and compare health or position.
class Warbands : public EnemyTest {
 protected:
  // Empty names leave the hand empty.
  static AI& Armed(std::string_view address, std::string_view right, std::string_view left, Vec3 position,
                   std::initializer_list<SpawnOverride> given = {}) {
    AI& enemy = Enemy(address, position, given);
    auto weapon = [](std::string_view item) {
      return item.empty() ? nullptr : Assets::Load<WeaponData>(item).Result();
    };
    NpcEquipment& equipment = *enemy.Equipment();
    // Set before either hand is filled, so that it is in force for both weapons.
    equipment.DisableModifiers = true;
    equipment.RightArm().Equip(weapon(right));
    equipment.LeftArm().Equip(weapon(left));
    return enemy;
  }
  // False means that the animation didn't come up within the given time. Layer 1 is where the
  // parry stance shows.
  static bool StepUntilItShows(const AI& enemy, std::string_view animation, double seconds = 30, int layer = 0) {
    return StepUntil([&] { return Shows(enemy, layer) == animation; }, seconds);
  }
  // Measured from full health, so a test that reads it after an earlier fight must call Restore
  // first.
  static int Lost(const CharacterBase& character) {
    return character.Health()->MaxValue() - character.Health()->Value();
  }
};

// A move is struck off the list when the hero takes damage while that animation is shown. A blow
// that is played but misses therefore stays on the list and fails the test.
TEST_F(Warbands, EachPlaysAllOfItsMovesAndEachBlowHurts) {
  struct Fighter {
    std::string_view Address, Right, Left;
    std::set<std::string_view> Blows;
  };
  const Fighter fighters[]{
      {"Enemy-Skeleton",
       "Item-Xiphos",
       "",
       {"Enemy_Attack_1_OffBeat", "Enemy_Attack_2_OffBeat", "Enemy_Attack_4_All", "Enemy_Attack_3_1_OffBeat"}},
      {"Enemy-Skeleton", "Item-AshSpear", "Item-Pelte", {"Enemy_Attack_3_2_OffBeat", "OH_Spear_Attack1"}},
      {"Enemy-Skeleton",
       "Item-Xiphos",
       "Item-Xiphos",
       {"Armed-Attack-Dual1", "Armed-Attack-Dual2", "Armed-Attack-Dual3"}},
      {"Enemy-Soldier", "Item-Xiphos", "Item-Pelte", {"Hero-Light-1", "Hero-Light-2", "Hero-Light-3"}},
      {"Enemy-Soldier", "Item-Xiphos", "Item-BronzeMace", {"Hero-Light-1", "Hero-Light-Mace-1 0"}},
      {"Enemy-Soldier", "Item-BronzeMace", "Item-BronzeMace", {"mace_dw_light_attack_01", "mace_dw_light_attack_02"}},
      {"Enemy-Soldier", "", "", {"Hero-Punch", "Hero-Punch 0"}},
      {"Enemy-SoldierArcher", "Item-EmberWand", "Item-EmberWand", {"Hero-Staff-Cast", "Hero-Staff-Cast 0"}},
      {"Enemy-Fishman", "Item-FishSpear", "Item-Pelte", {"Attack_1", "Attack_3"}},
      {"Enemy-Fishman", "", "Item-Pelte", {"Attack_2", "Attack_3"}},
      {"Enemy-Satyr", "", "Item-Pelte", {"Combo", "Attack in Place", "Attack in Place 2", "Attack in Place 3"}},
      {"Enemy-MarbleStatue",
       "",
       "",
       {"Attack Stomp 1", "Attack Stomp 2", "Attack Down 1", "Attack Down 2", "Attack Pierce", "Attack Splash"}},
      {"Enemy-Limos", "", "", {"Mutant Swiping", "Bite", "LimosLeech", "Mutant Jump Out"}}};
  for (const Fighter& fighter : fighters) {
    SCOPED_TRACE(testing::Message() << fighter.Address << " " << fighter.Right << " " << fighter.Left);
    // A fresh scene for each fighter, so that nothing is left of the one before. The seed is set
    // after SetUp, which gives each row its own repeatable course whatever its place in the table.
    TearDown();
    SetUp();
    Random::Seed(1);
    // He has to last for up to 40 rounds of 10 seconds.
    Hero().Health()->SetImmortal(true);
    const bool bearsArms = fighter.Address != "Enemy-MarbleStatue" && fighter.Address != "Enemy-Limos";
    const SpawnOverride hunts{.Name = "target-player"};
    AI& enemy = bearsArms ? Armed(fighter.Address, fighter.Right, fighter.Left, {0, 0, 4}, {hunts})
                          : Enemy(fighter.Address, {0, 0, 4}, {hunts});
    std::set<std::string_view> missing = fighter.Blows;
    Hero().Health()->DamageTaken.Add(&enemy, [&](const DamageTakenEventArgs&) { missing.erase(Shows(enemy)); });
    for (int round = 0; round < 40 && !missing.empty(); ++round) {
      // Even rounds begin at full health and odd ones at a third of it, so moves tied to either
      // condition get their turn.
      enemy.Health()->SetValue(enemy.Health()->MaxValue() / (round % 2 ? 3 : 1));  // wounded giants have other moves
      Hero().Tf().SetPosition({});
      StepUntil([&] { return missing.empty(); }, 10);
    }
    // Comparing the sets, instead of asking whether one is empty, prints the names of the missing
    // moves on failure.
    EXPECT_EQ(missing, std::set<std::string_view>());
  }
}

TEST_F(Warbands, ASkeletonParriesABladeFromTheFrontOnceAndAnswersIt) {
  Wear("Item-Xiphos");
  AI& skeleton = Armed("Enemy-Skeleton", "Item-Xiphos", "", {0, 0, 1.7f}, {{.Name = "can-parry", .Bool = true}});
  AI::AttackVetoes.Set("test", {&skeleton, [](AI&, SceneObject&) { return false; }});
  ASSERT_TRUE(StepUntilItShows(skeleton, "ParringLeftHand", 5, 1));
  Step(0.3);
  const Ref<MeleeWeapon> blade = Hero().Equipment().ActiveRightArmSlot()->Instance().As<MeleeWeapon>();
  // The source is the blade instance in the hero's hand, not the hero himself.
  auto strike = [&](Tags tags = {}) { return skeleton.Health()->TakeDamage(5, blade, std::move(tags)); };
  int parries = 0;
  skeleton.Animator()->TransitionStarted.Add(&skeleton, [&](const Ptr<ITransitionResult>& move) {
    parries += move->AnimationData().Animation == Name("Parry");
  });

  // No time passes between the two blows. Both are parried and cost no health, but the Parry
  // animation starts once, as the count below checks.
  for (int kindOfDamage = 0; kindOfDamage < 2; ++kindOfDamage)
    EXPECT_TRUE(strike()->CustomData.Has<AttackParriedEventTag>());
  EXPECT_EQ(Lost(skeleton), 0);
  EXPECT_TRUE(StepUntil([] { return Lost(Hero()) > 0; }, 4)) << "the riposte";
  EXPECT_EQ(parries, 1);

  // The guard must be up again first; otherwise the blow from behind would get through for want of
  // a guard and prove nothing about direction.
  ASSERT_TRUE(StepUntilItShows(skeleton, "ParringLeftHand", 10, 1));
  Hero().Tf().SetPosition(skeleton.Tf().Position() - skeleton.Tf().Forward());
  EXPECT_EQ(strike()->ModifiedDamage, 5) << "from behind";
}

TEST_F(Warbands, AnUnarmedSkeletonFightsOnWithoutAnError) {
  AI& skeleton = Armed("Enemy-Skeleton", "", "", {0, 0, 1.5f});
  EXPECT_TRUE(StepUntil([&] { return Shows(skeleton).starts_with("Enemy_Attack"); }, 5));
}

TEST_F(Warbands, ASkeletonLungesAtWhoeverStaysJustOutOfItsReach) {
  Hero().Health()->SetImmortal(true);
  Wear("Item-SatyrBow");  // a skeleton that can parry rushes at archers
  AI& skeleton = Armed("Enemy-Skeleton", "Item-Xiphos", "", {0, 0, 2.5f}, {{.Name = "can-parry", .Bool = true}});
  // Runs at each check and puts the hero back to 2.5 away, so the skeleton can't simply walk into
  // reach before it attacks.
  auto keepOff = [&] {
    Hero().Tf().SetPosition(skeleton.Tf().Position() + Vec3{0, 0, -2.5f});
    return Shows(skeleton).starts_with("Enemy_Attack");
  };
  ASSERT_TRUE(StepUntil(keepOff, 20));
  EXPECT_TRUE(Shows(skeleton).contains("_Run_") || Shows(skeleton) == "Enemy_Attack_5_OffBeat") << Shows(skeleton);
  // The hero is no longer moved away, so the lunge itself has to cover the distance and hit him.
  EXPECT_TRUE(StepUntil([] { return Lost(Hero()) > 0; }, 1.5));
}

TEST_F(Warbands, ASkeletonWhoInterceptsBeginsWithALunge) {
  AI& skeleton = Armed("Enemy-Skeleton", "Item-Xiphos", "", {0, 0, 2.7f}, {{.Name = "can-intercept", .Bool = true}});
  // Half a second leaves room for the opening move alone, from a start 2.7 away.
  EXPECT_TRUE(StepUntil([&] { return Shows(skeleton).contains("_Run_"); }, 0.5));
}

TEST_F(Warbands, AFishmanArcherWhoStaysShootsFromAfarAndWalksBackToHisPost) {
  Hero().Health()->SetImmortal(true);
  const Vec3 post{0, 0, 12};
  AI& archer = Enemy("Enemy-FishmanArcher", post, {{.Name = "stay"}});
  ASSERT_TRUE(StepUntilItShows(archer, "Attack_Bow", 10));
  EXPECT_LT(Distance(archer.Tf().Position(), post), 2);
  // Pushed 4 aside, he has 20 seconds to come back; ending within 0.5 is stricter than the 2
  // allowed while he shoots.
  archer.Teleport(post + Vec3{4, 0, 0});
  Step(20);
  EXPECT_LT(Distance(archer.Tf().Position(), post), 0.5);
}

TEST_F(Warbands, ASoldierKicksOnlyAtARaisedShield) {
  Hero().Health()->SetImmortal(true);
  Wear("Item-Pelte");
  AI& soldier = Armed("Enemy-Soldier", "Item-Xiphos", "", {0, 0, 1.2f});
  bool isKicked = false;
  Hero().Health()->DamageTaken.Add(
      &soldier, [&](const DamageTakenEventArgs& hit) { isKicked |= hit.CustomData().Has<KickAttackTag>(); });
  // Puts the hero back in front of the soldier, facing him, at each check, since walking and blows
  // would otherwise spoil the distance and the angle of the shield.
  auto faceHim = [&] {
    Hero().Tf().SetPosition(soldier.Tf().Position() + Vec3{0, 0, -1.2f});
    Hero().Tf().SetRotation(Quat::Identity);
    return isKicked;
  };
  // The shield is worn in both halves but raised just in the second, so raising it is the one
  // thing that can bring on the kick.
  EXPECT_FALSE(StepUntil(faceHim, 20));
  Hold(Block);
  EXPECT_TRUE(StepUntil(faceHim, 120));
}

TEST_F(Warbands, ArmourTurnsGhostlyOnAWraithAndFlattensAFishmansBelly) {
  NpcEquipment& wraith = *Statue("Enemy-Wraith", {0, 0, 15}).Equipment();
  NpcEquipment& fishman = *Statue("Enemy-Fishman", {3, 0, 15}).Equipment();
  // Given a value other than 0 first, so that the 0 found below must come from putting on the
  // cuirass.
  fishman.SkinBase()->SetBlend(FishmenAI_Melee::BellyShape, 50);
  wraith.Head().Equip(Assets::Load<EquipmentData>("Item-BronzeHelmet").Result());
  fishman.Body().Equip(Assets::Load<EquipmentData>("Item-LinenCuirass").Result());
  Step(0.3);
  ASSERT_TRUE(wraith.Head().Instance());
  EXPECT_EQ(wraith.Head().Instance()->FindBelow<Renderer>()->Materials()[0], wraith.SkinBase()->Materials()[0]);
  EXPECT_EQ(fishman.SkinBase()->Blend(FishmenAI_Melee::BellyShape), 0);
}

TEST(SummonedVoices, ShareAGapAndHaveALongerOneEach) {
  // The shared gap belongs to the class and outlasts its instances, so it is cleared before and
  // after the test.
  SummonedSkeletonVoice::ResetShared();
  SummonedSkeletonVoice first, second;
  EXPECT_TRUE(first.TryShout(10));
  // The gap between voices is 1.5 seconds: 1.4 after the first shout is too soon, and 1.5 is
  // enough. The refused attempt doesn't start the gap anew.
  EXPECT_FALSE(second.TryShout(11.4));
  EXPECT_TRUE(second.TryShout(11.5));
  // The other voice shouted 3.4 seconds ago, so the shared gap is over; it is this voice's own
  // pause, 5 seconds from its shout at 10, that refuses.
  EXPECT_FALSE(first.TryShout(14.9));
  EXPECT_TRUE(first.TryShout(15));
  SummonedSkeletonVoice::ResetShared();
}

TEST_F(Warbands, ASoldierKeepsThePostHeWasGivenAndAStunHoldsHim) {
  Hero().Tf().SetPosition({0, 0, -8});
  SceneObject& post = Box({5, -0.5f, 5}, Vec3::One * 0.1f);
  post.Tf().SetPosition({5, 0, 5});
  AI& soldier = Enemy("Enemy-Soldier", {0, 0, 5}, {{.Name = "initial-place", .Object = &post}});
  Step(8);
  EXPECT_LT(Distance(soldier.Tf().Position(), post.Tf().Position()), 1);

  soldier.Find<IDotCompatibleProvider<IStunable>>()->Implementation().TryStart(20, 1, 3);
  // The hero stands 2 away, within easy reach, and the soldier still shows the stun. The later
  // loss of health proves that he fights on once it is over.
  Hero().Tf().SetPosition(soldier.Tf().Position() + Vec3::Right * 2);
  Step(2.5);
  EXPECT_EQ(Shows(soldier), "Stun");
  EXPECT_TRUE(StepUntil([] { return Lost(Hero()) > 0; }, 12));
}

TEST_F(Warbands, ASoldierWaitsBehindGatesAndRunsToHisPostTwoSecondsAfterTheyOpen) {
  Hero().Tf().SetPosition({0, 0, -8});
  const Vec3 start{0, 0, 9};
  SceneObject& gates = Spawn("Gates", {-8, 0, 9});
  SceneObject& post = gates.InScene()->Create("post");
  post.Tf().SetPosition({8, 0, 5});
  AI& soldier = Enemy("Enemy-Soldier", start,
                      {{.Name = "opened-gates-position", .Object = &post}, {.Name = "gates", .Object = &gates}});
  Step(3);
  // Opened through the state itself, so the hero can stay far away and doesn't draw the soldier
  // off.
  gates.Find<Gates>()->State().State = true;
  Step(1.9);
  // Covers both waits: 3 seconds behind closed gates and 1.9 after they open. The next check then
  // allows 0.3 more, so he must set off between 1.9 and 2.2 seconds.
  EXPECT_LT(Distance(soldier.Tf().Position(), start), 0.2);
  EXPECT_TRUE(StepUntilItShows(soldier, "Movement-Armed", 0.3));
  Step(7);
  EXPECT_LT(Distance(soldier.Tf().Position(), post.Tf().Position()), 1);
}

TEST_F(Warbands, ASoldierArchersGuardBreaksAfterFourBlowsOfWhichAHeavyOneCountsThree) {
  AI& archer = Armed("Enemy-SoldierArcher", "Item-EmberWand", "Item-Pelte", {0, 0, 15});
  Step(0.2);
  // Sends damage that is already tagged as blocked, so no real attack or timing is involved, and
  // tells whether the guard broke.
  auto block = [&](WeaponData::AttackType weight) {
    archer.Health()->TakeDamage(1, nullptr, {AttackBlockedEventTag{}, weight});
    return Shows(archer).starts_with("Armed-Shield-Knockback-Back");
  };
  for (int blow = 1; blow <= 4; ++blow) EXPECT_EQ(block(WeaponData::AttackType::Light), blow == 4);
  int stuns = 0;
  archer.Animator()->TransitionStarted.Add(
      &archer, [&](const Ptr<ITransitionResult>& move) { stuns += move->AnimationData().Animation == Name("stun"); });
  // Time for the whole stun, whose animation starts three times. Afterwards the count begins at
  // zero: the heavy blow makes 3 and the light one the fourth.
  Step(8);
  EXPECT_EQ(stuns, 3);
  EXPECT_FALSE(block(WeaponData::AttackType::Heavy));
  EXPECT_TRUE(block(WeaponData::AttackType::Light));
}

TEST_F(Warbands, AFishmanStrikesOnceAsHeLandsFromTheWater) {
  struct Leaper {
    std::string_view Address, Right, Left, Charge;
    float PushOff;
    int Damage;
  };
  // The threshold is 0 for the spear and 0.3 for the fishman without one. The last number is the
  // exact damage of one strike, so a second hit on landing would show.
  for (const Leaper& leaper : {Leaper{"Enemy-Fishman", "Item-FishSpear", "", "WaterLeap-Spear-Charge", 0, 16},
                               Leaper{"Enemy-FishmanArcher", "", "Item-SatyrBow", "WaterLeap-Mace-Charge", 0.3f, 6}}) {
    Hero().Health()->Restore();
    AI& fishman = Armed(leaper.Address, leaper.Right, leaper.Left, Position() + Vec3{0, 0, 1.2f});
    // His own AI is switched off, so that nothing but the leap object moves and animates him.
    fishman.SetEnabled(false);
    Step(0.2);
    {
      // The inner scope ends the life of the leap before the enemy is destroyed. The check after
      // it shows that the immunity to hit reactions ends with the leap.
      FishmanWaterLeap leap(fishman.Object());
      leap.Crouch();
      // Just above the threshold he still holds the ready pose, and the hit must not break it; at
      // the threshold he goes over to the charge.
      leap.Rising(leaper.PushOff + 0.01f);
      Hit(fishman, 1, Hero().Object());
      EXPECT_EQ(Shows(fishman), "WaterLeap-Ready") << "no hit makes him flinch";
      leap.Rising(leaper.PushOff);
      EXPECT_EQ(Shows(fishman), leaper.Charge);
      Step(0.7);
      const Task<bool> landing = leap.Land();
      Step(1.5);
      EXPECT_TRUE(landing.Result());
      EXPECT_EQ(Lost(Hero()), leaper.Damage);
    }
    EXPECT_FALSE(fishman.HitReactionImmunity.IsActive());
    fishman.Object().DestroyNow();
  }
}

TEST_F(Warbands, GhostsTakeLittleOrNothingOfPhysicalDamage) {
  struct Blow {
    std::string_view Address;
    Tags Kind;
    int Taken;
  };
  // Each row deals 10, so the last column reads as a factor: 4 is 0.4 and 15 is 1.5 times the
  // damage. Damage without a type passes unchanged on the wraith.
  const Blow blows[]{{"Enemy-Wraith", {DamageType::Slash}, 4},
                     {"Enemy-Wraith", {DamageType::Fire}, 15},
                     {"Enemy-Wraith", {}, 10},
                     {"Enemy-Weeper", {DamageType::Pierce}, 0},
                     {"Enemy-Weeper", {DamageType::Cold}, 10}};
  for (const Blow& blow : blows) {
    AI& ghost = Statue(blow.Address, {0, 0, 15});
    Hit(ghost, 10, Hero().Object(), blow.Kind);
    EXPECT_EQ(Lost(ghost), blow.Taken) << blow.Address;
    ghost.Object().DestroyNow();
  }
}

TEST_F(Warbands, AStatueMakesItsEntranceAndHitsZombiesTwiceAsHard) {
  AI& statue = Enemy("Enemy-MarbleStatue", {0, 0, 12});
  Step(0.2);
  // The statue has no target while the entrance plays, and gets the hero as its target by the time
  // it walks.
  const Task<> entrance = statue.Find<MarbleStatueAI>()->Appear();
  Step(2);
  EXPECT_EQ(Shows(statue), "In");
  EXPECT_EQ(TargetOf(statue), nullptr);
  EXPECT_TRUE(StepUntilItShows(statue, "Walk", 3));
  EXPECT_EQ(TargetOf(statue), &Hero().Object());

  AI& zombie = Ally({10, 0, -10});
  Hit(zombie, 10, statue.Object());
  EXPECT_EQ(Lost(zombie), 20);
}

TEST_F(Warbands, ALeapOfTheLimosEndsWithItsTargetItsFreedomOrItsLife) {
  // Lures a new limos into its crouch by keeping the hero 6 away. EXPECT is used because ASSERT
  // returns without a value, which a function that returns a reference can't do.
  auto crouching = []() -> AI& {
    AI& limos = Enemy("Enemy-Limos", {0, 0, 8}, {{.Name = "target-player"}});
    EXPECT_TRUE(StepUntil(
        [&] {
          Hero().Tf().SetPosition(limos.Tf().Position() + Vec3{0, 0, -6});
          return Shows(limos) == "Mutant Jump In";
        },
        5));
    return limos;
  };
  AI& blinded = crouching();
  blinded.TargetFinder()->Blindness.Activate("test");
  // It must not leave the ground, and what held its mover must be released, or it could not walk
  // after a leap that was called off.
  EXPECT_FALSE(StepUntil([&] { return blinded.Tf().Position().Y > 1; }, 3));
  EXPECT_FALSE(blinded.MoverDisabler.IsActive());
  blinded.Object().DestroyNow();

  AI& rooted = crouching();
  rooted.MovementDeactivator.Activate("test");
  EXPECT_FALSE(StepUntil([&] { return rooted.Tf().Position().Y > 1; }, 10));
  rooted.Object().DestroyNow();

  AI& frozen = crouching();
  // Waits until it is well in the air, so that the freeze interrupts the flight and not the
  // crouch.
  ASSERT_TRUE(StepUntil([&] { return frozen.Tf().Position().Y > 2; }, 3));
  Freeze(frozen);
  // Multiplying by {1, 0, 1} drops the height, which puts the hero on the ground one step from
  // where it comes down: from {0, 3, 5} he gets {0, 0, 4}.
  Hero().Tf().SetPosition(frozen.Tf().Position() * Vec3{1, 0, 1} + Vec3{0, 0, -1});
  Hero().Health()->Restore();
  Step(1.5);
  EXPECT_NEAR(frozen.Tf().Position().Y, 0, 0.1f);
  EXPECT_EQ(Lost(Hero()), 0) << "it falls on him, but doesn't strike";
  frozen.Object().DestroyNow();

  AI& slain = crouching();
  ASSERT_TRUE(StepUntil([&] { return slain.Tf().Position().Y > 2; }, 3));
  slain.Health()->Kill();
  Step(4);
  // The blow is lost with its life although it died in flight. The check below makes sure that the
  // body came down too.
  EXPECT_EQ(Lost(Hero()), 0);
  EXPECT_LT(slain.RagdollCenter()->Tf().Position().Y, 0.6);
}

TEST_F(Warbands, TheLimosHealsByWhatItLeechesAndStopsInTime) {
  Hero().Health()->SetImmortal(true);
  AI& limos = Enemy("Enemy-Limos", {0, 0, 4}, {{.Name = "target-player"}});
  limos.Health()->SetValue(20);
  // Holds the hero 3.5 away until the leech begins, then leaves him alone so that it can run its
  // course.
  auto keepOff = [&] {
    if (Shows(limos) == "LimosLeech") return true;
    Hero().Tf().SetPosition(limos.Tf().Position() + Vec3{0, 0, -3.5f});
    return false;
  };
  ASSERT_TRUE(StepUntil(keepOff, 30));
  // Clears what earlier blows cost him, so that the loss measured below is the leech's alone.
  Hero().Health()->Restore();
  Step(4.2);  // the next leech may begin at once, but doesn't draw health yet
  EXPECT_NEAR(Lost(Hero()), 20, 3);
  // A hundredth of 220 is 2.2, which counts as a whole 2 for each point: 20 points taken bring it
  // from 20 to 60.
  EXPECT_EQ(limos.Health()->Value(), 20 + 2 * Lost(Hero())) << "a hundredth of its 220 for each point";
}

TEST_F(Warbands, AFrozenLimosFeedsOnNobody) {
  for (const std::string_view meal : {"Bite", "LimosLeech"}) {
    SCOPED_TRACE(meal);
    Hero().Health()->SetImmortal(true);
    AI& limos = Enemy("Enemy-Limos", {0, 0, 4}, {{.Name = "target-player"}});
    // Keeps the limos starving, and heals the hero while any other move is shown, so a loss counts
    // when it happens during this meal.
    auto isFeeding = [&] {
      limos.Health()->SetValue(20);
      if (Shows(limos) == meal) return Lost(Hero()) > 0;
      Hero().Health()->Restore();
      return false;
    };
    ASSERT_TRUE(StepUntil(isFeeding, 300));
    Freeze(limos);
    // Leaves a moment for the freeze to take hold; what the hero loses in it is healed before the
    // measurement starts.
    Step(0.2);
    Hero().Health()->Restore();
    Step(2);
    EXPECT_EQ(Lost(Hero()), 0);
    limos.Object().DestroyNow();
  }
}

TEST_F(Warbands, TheLimosCanLeechTwiceInARow) {
  Hero().Health()->SetImmortal(true);
  AI& limos = Enemy("Enemy-Limos", {0, 0, 4}, {{.Name = "target-player"}});
  int inARow = 0;
  limos.Animator()->TransitionStarted.Add(&limos, [&](const Ptr<ITransitionResult>& move) {
    // Any other animation in between sets the count back to 0, so 2 means two leeches with nothing
    // between them.
    inARow = move->AnimationData().Animation == Name("LimosLeech") ? inARow + 1 : 0;
  });
  // The leech heals it, which could end its need for another, so its health is lowered at each
  // check, and its place is kept as well.
  auto keepItStarving = [&] {
    limos.Health()->SetValue(20);
    limos.Tf().SetPosition({0, 0, 3.5f});
    return inARow == 2;
  };
  EXPECT_TRUE(StepUntil(keepItStarving, 300)) << "it stands in " << Shows(limos);
}

TEST_F(Warbands, TheLimosLeapsAwayOverWhatItWouldHaveToWalkRound) {
  for (uint64_t seed = 1; seed <= 6; ++seed) {
    TearDown();
    SetUp();
    Random::Seed(seed);
    Hero().Health()->SetImmortal(true);
    // The wall reaches from -12 to 12 across the way and stands behind the limos as seen from the
    // hero, so walking off would take a long detour. One size serves both the collider and the
    // obstacle for navigation.
    const Vec3 wall{24, 2, 0.5f};
    Box({0, 1, 3.5f}, wall).Add<NavObstacle>().Size = wall;
    // Lets the obstacle take effect before there is a limos that could plan its way.
    Step(0.2);
    AI& limos = Enemy("Enemy-Limos", {0, 0, 2}, {{.Name = "target-player"}});
    limos.Health()->SetValue(20);
    EXPECT_TRUE(StepUntilItShows(limos, "Mutant Jump In")) << "seed " << seed << ": it stands in " << Shows(limos);
  }
}

TEST_F(Warbands, TheHeroIsFreeIfTheLimosVanishesWithHimInItsHands) {
  Hero().Health()->SetImmortal(true);
  AI& limos = Enemy("Enemy-Limos", {0, 0, 2});
  ASSERT_TRUE(StepUntilItShows(limos, "Bite", 120));
  // Destroyed in the middle of the bite, it can't finish the move that would have let him go; his
  // animator and his mover must both be free all the same.
  limos.Object().DestroyNow();
  Step(4);
  EXPECT_FALSE(Hero().Animator()->IsLocked());
  EXPECT_FALSE(Hero().Mover().MoverDisabler.IsActive());
}
}  // namespace
