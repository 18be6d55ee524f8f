/*
 * Uses the rogue's knife throw and shadow step through the hero's skill slot and checks animation,
 * mana and position. Slot learns a skill, assigns it and fills the mana, then Use presses and
 * releases the button. Several tests break a skill off halfway, by changing the weapon, emptying
 * the slot or killing the hero, and check that no cost or altered state remains. The damage and
 * path formulas are checked directly.
 */
#include "game/combat/health/mana.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/masteries/skills/rogue/shadow_path.hpp"
#include "game/masteries/skills/rogue/skill_knife_throw.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/skills/player_skills.hpp"
#include "tests/game/support/fight_test.hpp"

namespace {
class RogueSkills : public FightTest {
 protected:
  static void Slot(std::string_view node) {
    Learn(node);
    HeroSave().Progress.Player.Masteries.ActiveSkillSlots["1"] = Load<MasterySkillData>(node)->Guid();
    Hero().ManaPool().Restore();
    // Gives the hero's skills time to take up the changed slot before a test presses the button.
    Step(0.2);
  }
  static void Use() {
    Hero().Skills().PressSkill("1");
    Hero().Skills().ReleaseSkill("1");
  }
  static int ManaSpent() { return Hero().ManaPool().MaxValue() - Hero().ManaPool().Value(); }
};

TEST_F(RogueSkills, KnivesLeaveTheHandsInTurn) {
  Slot("Mastery-Rogue-KnifeThrow");
  Learn("Mastery-Rogue-KnifeThrow", 3);
  Use();
  EXPECT_EQ(ManaSpent(), 0) << "he has no dagger";

  Wear("Item-BronzeDagger");
  Hero().Equipment().EquipSecondaryHand(Give("Item-BronzeDagger"));
  Step(1);
  for (const std::string_view state : {"Knife-Throw-R", "Knife-Throw-L", "Knife-Throw-R"}) {
    Use();
    EXPECT_EQ(Playing(), state);
    ASSERT_TRUE(StepUntilFree());
  }
  // Three throws at 8 mana each. The attempt without a dagger cost nothing.
  EXPECT_EQ(ManaSpent(), 24);
}

TEST_F(RogueSkills, AKnifeThatIsPutAwayIsNotThrown) {
  Slot("Mastery-Rogue-KnifeThrow");
  Wear("Item-BronzeDagger");
  Use();
  ASSERT_EQ(Playing(), "Knife-Throw-R");
  Step(0.1);
  // The dagger is swapped while the throw is still playing. The throw must then cost nothing, and
  // the new weapon must not stay hidden in the hand.
  Wear("Item-Xiphos");
  Step(1);
  EXPECT_EQ(ManaSpent(), 0);
  EXPECT_FALSE(Hero().Equipment().ActiveRightArmSlot()->Hider.IsActive());
  EXPECT_TRUE(StepUntilFree());

  Wear("Item-BronzeDagger");
  Use();
  Step(0.1);
  HeroSave().Progress.Player.Masteries.ActiveSkillSlots["1"] = "";
  Step(0.3);
  EXPECT_FALSE(Hero().Equipment().ActiveRightArmSlot()->Hider.IsActive()) << "nobody would pay for it";
}

TEST_F(RogueSkills, AThrownKnifePiercesMore) {
  using Pairs = std::vector<DamagePair>;
  const DamagePair cut{DamageType::Slash, 4}, stab{DamageType::Pierce, 5};
  // The piercing part is scaled, and 5 * 1.5 = 7.5 ends as 7. The cut stays as it is.
  EXPECT_EQ(Skill_KnifeThrow::DamageOf({cut, stab}, 1.5f), (Pairs{cut, {DamageType::Pierce, 7}}));
  EXPECT_EQ(Skill_KnifeThrow::DamageOf({cut}, 0.5f), Pairs{cut});
  // Without a piercing part, what the factor has above 1 becomes one: 4 * 0.5 = 2. The factor of
  // 0.5 in the line before adds nothing.
  EXPECT_EQ(Skill_KnifeThrow::DamageOf({cut}, 1.5f), (Pairs{cut, {DamageType::Pierce, 2}}));
}

TEST_F(RogueSkills, AShadowStepsToTheBackWhereThereIsRoom) {
  Slot("Mastery-Rogue-ShadowStep");
  AI& satyr = *Spawn("Enemy-Satyr", {0, 0, 4}, Quat::Look(-Vec3::Forward)).Find<AI>();
  // The wall reaches from z = 4.7 to 7.7 and is 8 m wide, so there is no place to stand behind the
  // satyr at z = 4. The skill must then cost no mana.
  SceneObject& wall = Box({0, 1, 6.2f}, {8, 2, 3});
  Step(0.2);
  Use();
  EXPECT_EQ(ManaSpent(), 0);

  wall.Destroy();
  Step();
  Use();
  Step(0.8);
  EXPECT_EQ(ManaSpent(), 20);
  EXPECT_GT(Position().Z, satyr.Tf().Position().Z);
  EXPECT_GT(Dot(satyr.Tf().Forward(), Hero().Tf().Forward()), 0.9f) << "he turned around";
}

TEST_F(RogueSkills, AShadowLandsBehindWhatFlies) {
  Slot("Mastery-Rogue-ShadowStep");
  AI& bat = *Spawn("Enemy-Bat", {0, 1.2f, 4}, Quat::Look(-Vec3::Forward)).Find<AI>();
  Step(0.2);
  Use();
  Step(0.8);
  EXPECT_EQ(ManaSpent(), 20);
  EXPECT_GT(Position().Z, bat.Tf().Position().Z);
  // The bat hovers at 1.2 m, but the hero has to come down on the floor.
  EXPECT_NEAR(Position().Y, 0, 0.1f);
}

// Whatever ends the shadow step, the hero's movement and layer are as before.
TEST_F(RogueSkills, NothingStaysOfAStepThatIsCutShort) {
  for (const bool dies : {false, true}) {
    Slot("Mastery-Rogue-ShadowStep");
    // Placed relative to the hero, since the first run may have left him somewhere else.
    SceneObject& satyr = Spawn("Enemy-Satyr", Position() + Hero().Tf().Forward() * 4);
    Step(0.2);
    // Read before the step starts, to have the layer that must come back afterwards.
    const int layer = Hero().Object().Layer();
    Use();
    Step(0.1);
    ASSERT_TRUE(Hero().Mover().IsDashing());
    if (dies)
      Hero().Health()->Kill();
    else
      HeroSave().Progress.Player.Masteries.ActiveSkillSlots["1"] = std::string();
    Step(1);
    EXPECT_FALSE(Hero().Mover().IsDashing());
    EXPECT_FALSE(Hero().Mover().DodgeRunPoint.IsPending());
    EXPECT_EQ(Hero().Object().Layer(), layer);
    satyr.Destroy();
  }
}

TEST_F(RogueSkills, ItsPathSweepsAroundTheEnemy) {
  const ShadowSpiral path({0, 0, 4}, {0, 0, 0}, {0, 0.5f, 5}, Vec3::Right);
  EXPECT_NEAR(Distance(path.PointAt(0), {0, 0, 0}), 0, 0.001);
  EXPECT_NEAR(Distance(path.PointAt(1), {0, 0.5f, 5}), 0, 0.001);
  // The path starts 4 m from the enemy and ends 1 m from him, so halfway it is 2.5 m away. Flat
  // leaves out the height.
  EXPECT_NEAR(Length(Flat(path.PointAt(0.5f) - Vec3{0, 0, 4})), 2.5, 0.001);
  // Straight behind is tried first, then each angle on both sides, beginning with the side that
  // the sign of the last argument gives.
  EXPECT_EQ(ShadowPath::SpotAngles({30, 40}, -10), (std::vector<float>{0, -30, 30, -40, 40}));
}
}  // namespace
