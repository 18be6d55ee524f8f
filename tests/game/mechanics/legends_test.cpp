// Each weapon out of old stories does what its tooltip says, against real enemies.
#include "game/combat/damage/hit_tags.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/skills/player_skills.hpp"
#include "tests/game/mechanics/power_test.hpp"
#include "tests/game/support/fight_test.hpp"

namespace {
// Each test wears one weapon, brings about the moment its power waits for, and checks the numbers
// on both sides of the limit. Sturdy gives enemies that outlive the blows, StrikeWithBlade deals
// exact damage without an animation, and SetHealth moves the hero's life to a share of its
// maximum.
class Legends : public PowerTest {
 protected:
  static AI& Sturdy(Vec3 position) {
    AI& enemy = Statue("Enemy-Satyr", position);
    enemy.Health()->SetMaxValue(2000);
    enemy.Health()->Restore();
    return enemy;
  }
  static int StrikeWithBlade(AI& enemy, int damage) {
    // Names the worn blade as the damager, so that the hit counts as one with this weapon. The
    // right hand must hold something.
    SceneObject& blade = RightHand().Instance()->Object();
    return enemy.Health()->TakeDamage(damage, {&blade, &Hero().Object()}, {DamageType::Dark})->ModifiedDamage;
  }
  static void SetHealth(float share) {
    Hero().Health()->SetValue(RoundToInt(share * float(Hero().Health()->MaxValue())));
  }
};

TEST_F(Legends, TheGhostShaftRunsThroughThoseBehindTheVictim) {
  Wear("Item-LeonidasDagger");
  AI& victim = Sturdy({0, 0, 1.5f});
  AI& behind = Sturdy({0, 0, 2.9f});
  AI& beside = Sturdy({2.2f, 0, 2.2f});
  AI& hidden = Sturdy({0, 0, 4.1f});
  // The wall at 3.5 stands between the enemy at 2.9 and the one at 4.1.
  Box({0, 1, 3.5f}, {2, 2, 0.1f});

  Tap(LightAttack);
  ASSERT_TRUE(StepUntil([&] { return Lost(behind) > 0; }, 1));
  Step(0.5);
  EXPECT_EQ(Lost(behind), Lost(victim)) << "once, and as hard as the blade";
  EXPECT_EQ(Lost(beside), 0);
  EXPECT_EQ(Lost(hidden), 0) << "a wall is between them";

  FightTest::StepUntilFree();
  const int stabbed = Lost(victim), pierced = Lost(behind);
  // Starts the combo over, so that the second stab is again the first dagger animation.
  Hero().Attacker().ResetWeaponAnimations();
  Tap(LightAttack);
  ASSERT_TRUE(StepUntil([&] { return Lost(victim) > stabbed; }, 1));
  EXPECT_EQ(Playing(), "Hero-Light-Dagger-1");
  // The blade has struck but the shaft hasn't yet, so the dagger leaves his hand in the short time
  // between the two.
  RightHand().Equip(nullptr);
  Step(0.5);
  EXPECT_EQ(Lost(behind), pierced) << "he has put the dagger away in time";
}

TEST_F(Legends, TheGhostShaftFliesAlsoWhenTheOtherBladeHasKilled) {
  FightTest::Learn("Mastery-Warfare-DualStance");
  FightTest::Learn("Mastery-Warfare-ChargedSwing");
  Wear("Item-BronzeDagger");
  Hero().Equipment().LeftArm().Equip(Give("Item-LeonidasDagger"));
  Step(0.5);
  AI& victim = Sturdy({0, 0, 1.5f});
  AI& behind = Sturdy({0, 0, 4.4f});
  // With 1 life the victim dies of the first blade, before the one with the shaft has its turn.
  // The enemy behind stands at 4.4, so that the shaft has to fly to reach it.
  victim.Health()->SetValue(1);
  Hold(HeavyAttack);
  Step(0.7);
  Release(HeavyAttack);
  ASSERT_TRUE(StepUntil([&] { return Lost(behind) > 0; }, 2));
  EXPECT_FALSE(victim.Health()->IsAlive());
  EXPECT_EQ(Playing(), "spear_dw_charged_attack_01_release_full");
}

TEST_F(Legends, LiliesCostNothingWhileTheHeroIsAllButUnhurt) {
  Wear("Item-LiliesDagger");
  struct Case {
    float Health;
    bool IsFree;
  };
  // The limit lies just above 0.8: at 0.8 he pays, at 0.82 he doesn't. The cases go up and down so
  // that the price must both end and return.
  for (const auto& [health, isFree] : {Case{1, true}, Case{0.8f, false}, Case{0.82f, true}, Case{0.5f, false}}) {
    SetHealth(health);
    EXPECT_EQ(Hero().Attacker().WeaponStaminaPrice() == 0, isFree) << health;
    EXPECT_EQ(Lit(), isFree) << health;
  }
  SetHealth(1);
  RightHand().Equip(nullptr);
  Step();
  Wear("Item-BronzeDagger");
  // At full life another dagger must cost stamina again, so nothing free has stayed behind.
  EXPECT_GT(Hero().Attacker().WeaponStaminaPrice(), 0);
}

TEST_F(Legends, TheMeanderDaggerStrikesTwiceAsHardOutOfARoll) {
  Wear("Item-MeanderDagger");
  std::vector<std::pair<PlayerAttackKind, float>> played;
  Hero().Attacker().AttackPlayed.Add(
      &Hero(), [&](const PlayerAttackStart& start) { played.emplace_back(start.Kind, start.DamageScale); });
  Tap(LightAttack);
  FightTest::StepUntilFree();
  Push({0, 1});
  Tap(Dodge);
  // The second tap falls inside the roll, which makes it a roll attack instead of the next in the
  // combo.
  Step(0.3);
  Tap(LightAttack);
  Push({});
  ASSERT_TRUE(StepUntil([&] { return played.size() == 2; }, 2));
  EXPECT_EQ(played[0], (std::pair{PlayerAttackKind::Combo, 1.f}));
  EXPECT_EQ(played[1], (std::pair{PlayerAttackKind::Roll, 2.f}));
}

TEST_F(Legends, TheNymphsDaggerFillsTheFlaskByASip) {
  Wear("Item-NymphDagger");
  const auto flask = Wear("Item-HealPotion");
  auto kill = [] {
    AI& enemy = Statue("Enemy-Satyr", {0, 0, 2});
    StrikeWithBlade(enemy, 5000);
    EXPECT_FALSE(enemy.Health()->IsAlive());
    Step(0.1);
  };
  kill();
  // A kill that had nothing to fill must not use up the rest, or the next one would bring no sip.
  EXPECT_FALSE(Power()->IsCoolingDown()) << "the flask was full";
  flask->Capacity()->SetValue(0);
  kill();
  const float sip = flask->Capacity()->Value();
  EXPECT_GT(sip, 0);
  kill();
  EXPECT_EQ(flask->Capacity()->Value(), sip) << "the spring rests";
  Step(45);
  // The room left is only 0.05, so the last kill shows that a sip stops at a full flask.
  flask->Capacity()->SetValue(0.95f);
  kill();
  EXPECT_EQ(flask->Capacity()->Value(), 1);
}

TEST_F(Legends, WithOpenworkGoldHeRollsWhereHeWouldFallFlat) {
  Wear("Item-OpenworkGold");
  PlayerMover& mover = Hero().Mover();
  auto rolls = [&] {
    // Reads the flag at once and then waits for him to stand, so that the next fall begins from a
    // finished one.
    const bool isRolling = mover.IsFallRolling;
    StepUntil([&] { return !mover.IsFallRolling && Playing().starts_with("Movement"); }, 5);
    return isRolling;
  };
  mover.KnockDown();
  EXPECT_TRUE(rolls());
  mover.KnockDown();
  EXPECT_FALSE(rolls()) << "it rests";
  mover.Warp({0, 3, 0});
  EXPECT_TRUE(StepUntil([&] { return mover.IsFallRolling; }, 2)) << "a drop never waits for that";
  rolls();

  struct Fall {
    float Height;
    int Damage, Taken;
  };
  // Up to a height of 8 half the damage stays: 5 leaves 2 and 3 also leaves 2, so an exact half
  // goes to the even number, and 1 stays 1 instead of vanishing. At 8.1 the fall hurts in full.
  for (const auto& [height, damage, taken] : {Fall{8, 5, 2}, Fall{8, 3, 2}, Fall{8, 1, 1}, Fall{8.1f, 5, 5}}) {
    mover.LastFallHeight = height;
    EXPECT_EQ(Hero().Health()->TakeDamage(damage, nullptr, {FallDamageTag{}})->ModifiedDamage, taken) << height;
  }
}

TEST_F(Legends, TheOwlDaggerBringsSkillsBackInNeed) {
  FightTest::Learn("Mastery-Rogue-KnifeThrow");
  HeroSave().Progress.Player.Masteries.ActiveSkillSlots["1"] =
      Load<MasterySkillData>("Mastery-Rogue-KnifeThrow")->Guid();
  Wear("Item-OwlDagger");
  // The power answers life that falls below 0.3, so it is first lifted above that and then
  // dropped.
  SetHealth(0.35f);
  SetHealth(0.25f);
  EXPECT_FALSE(Power()->IsCoolingDown()) << "all his skills were ready";

  SetHealth(0.35f);
  Hero().Skills().PressSkill("1");
  Hero().Skills().ReleaseSkill("1");
  const Ref<PlayerSkillBase> skill = Hero().Skills().SkillIn("1");
  ASSERT_TRUE(StepUntil([&] { return skill->IsRecharging(); }, 1));
  // Exactly 0.3 isn't need yet; the skill comes back only at 0.25.
  SetHealth(0.3f);
  EXPECT_TRUE(skill->IsRecharging());
  SetHealth(0.25f);
  EXPECT_FALSE(skill->IsRecharging());
  EXPECT_TRUE(Power()->IsCoolingDown());
}

TEST_F(Legends, ThePantherStrikesFromTheSideAndFromBehind) {
  Wear("Item-PantherDagger");
  AI& enemy = Sturdy({0, 0, 2});
  struct Case {
    float Degrees;  // between where the enemy looks and the hero
    int Damage;
  };
  // The front ends between 59 and 61 degrees to either side, and the back begins between 134 and
  // 136. A strike of 10 becomes 16 from the side and 20 from behind.
  for (const auto& [degrees, damage] :
       {Case{0, 10}, Case{59, 10}, Case{-61, 16}, Case{134, 16}, Case{136, 20}, Case{180, 20}}) {
    const Vec3 toHero = Hero().Tf().Position() - enemy.Tf().Position();
    // First turns the enemy straight to the hero and then away by the given degrees, so the angle
    // is right wherever the two stand.
    enemy.Tf().SetRotation(Quat::Euler(0, degrees, 0) * Quat::Look(Flat(toHero)));
    EXPECT_EQ(StrikeWithBlade(enemy, 10), damage) << degrees;
    Step();
  }
}
}  // namespace
