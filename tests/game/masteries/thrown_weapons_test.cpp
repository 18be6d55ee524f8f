/*
 * Follows weapon skills from the press of a slot to what they leave behind: mana spent,
 * projectiles in flight, and gear that is hidden and shown again. Most tests learn a node, put it
 * into slot "1" of the save, wear what it needs, and then step until the effect appears. The price
 * is paid when the weapon leaves the hand, not at the press, so spent mana serves as proof that a
 * skill really took effect. A few tests skip the fight and question the functions that choose a
 * hand, list moves or add up damage.
 */
#include "game/animation/character_animator.hpp"
#include "game/combat/damage/scaled_damage.hpp"
#include "game/combat/health/mana.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/masteries/skills/defense/skill_shield_throw.hpp"
#include "game/player/animation/hero_animation_preload.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/skills/player_skills.hpp"
#include "game/player/skills/weapon_in_turn.hpp"
#include "tests/game/support/fight_test.hpp"

namespace {
class Throws : public FightTest {
 protected:
  // Writes the node's guid straight into the save. The step gives the skills a chance to take up
  // the change before a test presses the slot.
  static void Slot(std::string_view node) {
    HeroSave().Progress.Player.Masteries.ActiveSkillSlots["1"] = Load<MasterySkillData>(node)->Guid();
    Step();
  }
  static void EmptySlot() {
    HeroSave().Progress.Player.Masteries.ActiveSkillSlots["1"] = std::string();
    Step();
  }
  static void Use() {
    Hero().Skills().ActivateSkill("1");
    Step();
  }
  // Measured from a full pool, so a test that uses several skills in a row has to refill it in
  // between.
  static int ManaSpent() { return Hero().ManaPool().MaxValue() - Hero().ManaPool().Value(); }
  static PlayerEquipment& Gear() { return Hero().Equipment(); }
};

TEST_F(Throws, TwoWeaponsTakeTurns) {
  // The number of earlier uses picks the hand: with two fitting weapons, 0 gives the right and 1
  // the left. Without a fitting weapon the result is empty.
  const auto inTurn = [](int uses) { return WeaponInTurn::Of(Gear(), uses, {ItemCategory::Axe, ItemCategory::Mace}); };
  EXPECT_FALSE(inTurn(0));
  Wear("Item-BronzeMace");
  // One use would make it the left hand's turn, but only the right holds a fitting weapon, so it
  // goes again.
  EXPECT_EQ(inTurn(1)->Hand, WeaponData::Hand::Right);
  Gear().EquipSecondaryHand(Give("Item-WoodmansAxe"));
  Step(0.1);
  EXPECT_EQ(inTurn(0)->Hand, WeaponData::Hand::Right);
  EXPECT_EQ(inTurn(1)->Hand, WeaponData::Hand::Left);
}

TEST_F(Throws, MovesOfALearnedSkillAreAtHandWithTheWeaponsThatItNeeds) {
  using Learned = HeroAnimationPreload::Learned;
  // A pointer to a member lets each row switch on exactly one skill, so a move can't be found
  // thanks to another one.
  const struct {
    bool Learned::*Skill;
    std::string_view Right, Left;
    Name Move;
  } cases[] = {{&Learned::MaceGroundSlam, "Item-BronzeMace", "", "MaceGroundSlam-R"},
               {&Learned::SpearThrow, "Item-AshSpear", "", "Spear-Throw-R"},
               {&Learned::KnifeThrow, "", "Item-BronzeDagger", "Knife-Throw-L"},
               {&Learned::ArrowBarrage, "", "Item-HuntingBow", "2Hand-Bow-Attack-Up"}};
  // An empty name stands for an empty hand and gives a null pointer instead of a failed load.
  const auto weapon = [](std::string_view item) { return item.empty() ? Ptr<WeaponData>() : Load<WeaponData>(item); };
  const auto hasMove = [](const Learned& learned, const PlayerHands& hands, Name move) {
    const auto selectors = HeroAnimationPreload::Selectors::Of(Hero().Object());
    return Contains(HeroAnimationPreload::StatesInReach(selectors, learned, false, {&hands, 1}), move);
  };
  for (const auto& [skill, right, left, move] : cases) {
    Learned learned;
    learned.*skill = true;
    const auto inRight = weapon(right), inLeft = weapon(left);
    const PlayerHands hands{.Right = inRight, .Left = inLeft};
    // The move must need both conditions: it is in reach with skill and weapon, and gone if either
    // is taken away.
    EXPECT_TRUE(hasMove(learned, hands, move)) << move.Text();
    EXPECT_FALSE(hasMove({}, hands, move)) << move.Text();
    EXPECT_FALSE(hasMove(learned, {}, move)) << move.Text();
  }
}

// A skill that is pressed meanwhile must not take effect later either, when the hero can move again.
TEST_F(Throws, WhoIsHeldInStoneOrStunUsesNoSkill) {
  const struct {
    std::string_view Node, Weapon;
  } skills[] = {{"Mastery-Defense-MaceGroundSlam", "Item-BronzeMace"}, {"Mastery-Hunting-SpearThrow", "Item-AshSpear"},
                {"Mastery-Hunting-Barrage", "Item-HuntingBow"},        {"Mastery-Spirit-SummonZombie", ""},
                {"Mastery-Defense-ShieldStrike", "Item-Pelte"},        {"Mastery-Warfare-WarWind", "Item-Xiphos"}};
  for (const auto& [node, weapon] : skills) {
    SCOPED_TRACE(node);
    // Restarting the fixture by hand gives each skill a fresh hero, so gear, learned nodes and
    // cooldowns of the previous row don't mix in.
    TearDown();
    SetUp();
    Learn(node);
    if (!weapon.empty()) Wear(weapon);
    Slot(node);
    for (const bool isStone : {true, false}) {
      (isStone ? Hero().Implementation(IPetrifiable{}) : Hero().Stunable()).TryStart(0, 100, 1);
      Step(0.1);
      // If the hold hadn't begun, the checks below would say nothing about it.
      ASSERT_TRUE(isStone ? Hero().IsPetrified() : Hero().IsStunned());
      Hero().ManaPool().Restore();
      Use();
      // Long enough for a press that was only postponed to show itself by its price.
      Step(5);
      EXPECT_EQ(ManaSpent(), 0) << (isStone ? "in stone" : "stunned");
    }
    // The counterpart: the same press does cost mana once he is free, so the zeros above aren't
    // due to a skill that could never work.
    Use();
    EXPECT_TRUE(StepUntil([] { return ManaSpent() > 0; }, 5)) << "free again";
  }
}

TEST_F(Throws, DamageIsScaledHalfToEvenAndTheFlatPartJoinsItsKind) {
  // 5 x 1.5 = 7.5 becomes 8 and 5 x 2.5 = 12.5 becomes 12. Rounding halves up would give 13 for
  // the second.
  EXPECT_EQ(Scaled({DamageType::Pierce, 5}, 1.5f).Value, 8);
  EXPECT_EQ(Scaled({DamageType::Pierce, 5}, 2.5f).Value, 12);

  const DamagePair shield[] = {{DamageType::Strike, 10}, {DamageType::Fire, 4}};
  using Damages = std::vector<DamagePair>;
  // The flat part is added after scaling: 10 x 1.5 + 3 = 18. Scaling the sum would give 19.5.
  EXPECT_EQ(Skill_ShieldThrow::DamageOf(shield, 1.5f, {DamageType::Strike, 3}),
            (Damages{{DamageType::Strike, 18}, {DamageType::Fire, 6}}));
  // The shield does no cold damage, so the flat part gets an entry of its own at the end.
  EXPECT_EQ(Skill_ShieldThrow::DamageOf(shield, 1, {DamageType::Cold, 3}),
            (Damages{{DamageType::Strike, 10}, {DamageType::Fire, 4}, {DamageType::Cold, 3}}));
  EXPECT_EQ(Skill_ShieldThrow::DamageOf({}, 1, {}), Damages());
}

TEST_F(Throws, ASpearHitsInItsOwnNameAndIsSoonInHandAgain) {
  Learn("Mastery-Hunting-SpearThrow");
  Slot("Mastery-Hunting-SpearThrow");
  const auto spear = Wear("Item-AshSpear");
  Health& dummy = Dummy({0, 0, 6});
  int hits = 0;
  // Listens to the weapon in the hand, not to the projectile, so a hit by the thrown spear must be
  // passed on through that weapon to be counted.
  Gear().RightArm().Instance().As<Weapon>()->Hits.Add(&Hero(), [&](const Weapon::HitArgs&) { ++hits; });
  Use();
  // The hider becomes active as the spear leaves the hand, and by then the price of 5 must be
  // gone.
  ASSERT_TRUE(StepUntil([] { return Gear().RightArm().Hider.IsActive(); }, 1));
  EXPECT_EQ(ManaSpent(), 5);
  ASSERT_TRUE(StepUntil([&] { return dummy.Value() < 1000; }, 1));
  EXPECT_EQ(hits, 1);
  Step(0.6);
  EXPECT_FALSE(Gear().RightArm().Hider.IsActive());
}

TEST_F(Throws, WhatEndsAThrowBeforeItsReleaseAlsoSavesItsPrice) {
  struct Case {
    const char* Name;
    void (*Happens)();
  };
  // Dying comes last because nothing in the loop revives the hero. The lambdas capture nothing,
  // which lets them convert to plain function pointers.
  const Case cases[] = {{"the spear is put away", [] { Gear().Deequip(*Gear().RightArm().Item()); }},
                        {"the skill leaves its slot", &EmptySlot},
                        {"he dies", [] { Hero().Health()->Kill(); }}};
  Learn("Mastery-Hunting-SpearThrow");
  for (const Case& c : cases) {
    SCOPED_TRACE(c.Name);
    // The second case empties the slot and the first takes off the spear, so both are put back for
    // each round.
    Slot("Mastery-Hunting-SpearThrow");
    if (!Gear().RightArm().Item()) Wear("Item-AshSpear");
    StepUntilFree();
    Use();
    // He has begun the throw by now but still holds the spear. The longer step after the
    // interruption covers the time in which it would have flown.
    Step(0.2);
    c.Happens();
    Step(1.5);
    EXPECT_EQ(ManaSpent(), 0);
    EXPECT_TRUE(Projectile::Flying().empty());
    // Asks for the key of the throw and not whether the hider is active, since the arm might be
    // hidden for another reason.
    EXPECT_FALSE(Gear().RightArm().Hider.Contains("shield-throw"));
  }
}

TEST_F(Throws, AShieldIsAwayForAWhileOrUntilTheSkillGoes) {
  Learn("Mastery-Defense-ShieldBash");
  Slot("Mastery-Defense-ShieldBash");
  Wear("Item-WickerShield");
  PlayerEquipmentSlot& arm = Gear().LeftArm();
  Use();
  ASSERT_TRUE(StepUntil([&] { return arm.IsShieldThrown(); }, 1));
  EXPECT_FALSE(arm.IsActive());
  Step(4.1);
  EXPECT_FALSE(arm.IsShieldThrown());
  EXPECT_TRUE(arm.IsActive());

  // Otherwise the second press would depend on how much of the cooldown the wait above has used
  // up.
  Hero().Skills().SkillIn("1")->RestoreCooldown();
  Use();
  ASSERT_TRUE(StepUntil([&] { return arm.IsShieldThrown(); }, 1));
  // The shield was thrown just now, so its usual absence of about 4 s can't be over. Only the loss
  // of the skill can bring it back this early.
  EmptySlot();
  EXPECT_FALSE(arm.IsShieldThrown());
  EXPECT_TRUE(arm.IsActive());
}

TEST_F(Throws, CanBeBegunOutOfARun) {
  Learn("Mastery-Defense-ShieldBash");
  Slot("Mastery-Defense-ShieldBash");
  Wear("Item-WickerShield");
  Tap(LightAttack);
  ASSERT_TRUE(StepUntilFree());
  Push({0, 1});
  Step(0.5);
  // The push is still held, so the press comes while he runs.
  Use();
  EXPECT_TRUE(StepUntil([] { return Gear().LeftArm().IsShieldThrown(); }, 1));
}

TEST_F(Throws, APressWhileTheWeaponIsBeingTakenUpWaitsForIt) {
  Learn("Mastery-Hunting-SpearThrow");
  Slot("Mastery-Hunting-SpearThrow");
  Wear("Item-Xiphos");
  Gear().RightArm2().Equip(Give("Item-AshSpear"));
  Step(0.5);
  // The switch has only just begun when the skill is pressed one step later. The throw must not
  // start with the spear not yet in hand, nor may the press be lost.
  Gear().SwitchMainHand();
  Step();
  Use();
  EXPECT_FALSE(Playing().starts_with("Spear-Throw"));
  EXPECT_TRUE(StepUntil([] { return ManaSpent() > 0; }, 2));
}

TEST_F(Throws, ArrowsRainAlsoBelowALowCeiling) {
  Learn("Mastery-Hunting-Barrage");
  Slot("Mastery-Hunting-Barrage");
  Wear("Item-HuntingBow");
  Step(0.5);
  // The ceiling's underside is at 3.5 - 0.2 = 3.3 m, and it covers both the hero and the dummy.
  Box({0, 3.5f, 5}, {12, 0.4f, 12});
  Health& dummy = Dummy({0, 0, 5});
  Use();
  EXPECT_TRUE(StepUntil([&] { return dummy.Value() < dummy.MaxValue(); }, 4));
}

TEST_F(Throws, AnotherShieldInItsPlaceIsThereAtOnce) {
  Learn("Mastery-Defense-ShieldBash");
  Slot("Mastery-Defense-ShieldBash");
  Wear("Item-WickerShield");
  PlayerEquipmentSlot& arm = Gear().LeftArm();
  Use();
  ASSERT_TRUE(StepUntil([&] { return arm.IsShieldThrown(); }, 1));
  // A replacement ends the absence of the thrown shield at once. After 0.1 s the usual wait of
  // about 4 s can't have run out.
  arm.Equip(Give("Item-WickerShield"));
  Step(0.1);
  EXPECT_FALSE(arm.IsShieldThrown());
  EXPECT_TRUE(arm.IsActive());
}

TEST_F(Throws, TheFirstBodyThatAShieldStrikesPays) {
  Learn("Mastery-Defense-ShieldBash");
  Learn("Mastery-Defense-ShieldBashRestoreHp", 3);
  Slot("Mastery-Defense-ShieldBash");
  Wear("Item-WickerShield");
  const auto satyr = Spawn("Enemy-Satyr", {0, 0, 3}).Find<AI>();
  // A blow from the satyr would change the hero's health and spoil the sum below.
  satyr->AttackBlocker.Activate();
  // Wounded first, so that the 10 points of healing don't run into his maximum.
  Hero().Health()->TakeDamage(50, nullptr);
  const int hurt = Hero().Health()->Value();
  Use();
  ASSERT_TRUE(StepUntil([&] { return satyr->Health()->Value() < satyr->Health()->MaxValue(); }, 2));
  // Of the price of 7, the first body struck gives back 4.
  EXPECT_EQ(ManaSpent(), 7 - 4);
  EXPECT_EQ(Hero().Health()->Value(), hurt + 10);
}

TEST_F(Throws, TheLastBlowOfAShieldStrikesLikeAHeavyOne) {
  Learn("Mastery-Defense-ShieldBreach");
  Wear("Item-WickerShield");
  std::string tags;
  Hero().Attacker().AttackPlayed.Add(
      &Hero(), [&](PlayerAttackStart& start) { tags += start.ExtraTags == AnimationTags::Tag::None ? "-" : "H"; });
  // The shield alone alternates: blows 1 and 3 are plain, 2 and 4 are heavy and end the combo.
  // From the fifth on he also wears a sword, and each blow of the shield counts as a last one.
  for (int i = 0; i < 6; ++i) {
    if (i == 4) Wear("Item-Xiphos");  // with a sword, the shield only strikes if the left hand is asked to
    Hero().Attacker().Attack(WeaponData::AttackType::Light, {}, false, WeaponData::Hand::Left);
    Step(0.6);
  }
  EXPECT_EQ(tags, "-H-HHH");
}

TEST_F(Throws, AnswerOfTheShieldPaysOnce) {
  Learn("Mastery-Defense-ShieldAnswer", 2);
  Wear("Item-WickerShield");
  const auto satyr = Spawn("Enemy-Satyr", {0, 0, 1.2f}).Find<AI>();
  satyr->AttackBlocker.Activate();
  const auto answer = [] {
    StepUntilFree();
    // Emptied first, so the mana left at the end shows what the answer brought in.
    Hero().ManaPool().TakeDamage(Hero().ManaPool().Value());
    // Opened anew for each call, so the second answer isn't poorer merely for want of a chance to
    // counter.
    Hero().Attacker().AllowCounterAttack();
    Hero().Attacker().Attack(WeaponData::AttackType::Light, {}, false, WeaponData::Hand::Left);
    Step(0.7);
    return Hero().ManaPool().Value();
  };
  EXPECT_GE(answer(), 5);
  EXPECT_LT(answer(), 5);
}
}  // namespace
