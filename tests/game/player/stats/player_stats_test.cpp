/*
 * Sets up points, gear, masteries, rings and run modifications on the hero and checks the stats
 * that follow from them, their explanations and the pools they resize. Points are written straight
 * into the save, from which the stats are read, while pools such as health and stamina take up a
 * change to it when a frame passes. That is why some tests step before they read and others don't.
 * Many of the expected numbers build on the bare hero, who has 100 health, 25 stamina and 25 mana.
 */
#include "game/combat/health/energy_shield.hpp"
#include "game/combat/health/mana.hpp"
#include "game/dungeons/hooks/dungeon_stat_hooks.hpp"
#include "game/items/equipment/armour_data.hpp"
#include "game/items/modifiers/stat_modifications.hpp"
#include "game/mechanics/rings/passive_rings.hpp"
#include "game/player/stats/player_mana.hpp"
#include "tests/game/support/fight_test.hpp"

namespace {
class HeroStats : public FightTest {
 protected:
  static PlayerStats& Stats() { return Hero().Stats(); }
  static PlayerRecord& Saved() { return HeroSave().Progress.Player; }

  // The list grows with each call and is handed over as a whole, so earlier modifications stay in
  // force. Calling SetRunModifications without a list clears them.
  template <class T> void RunModifies(Modification modification) {
    auto made = std::make_shared<T>();
    made->Modification = modification;
    _run.push_back({made, LocString("Master", "Blocked")});
    Stats().SetRunModifications(_run);
  }
  // Compares the explanations of the stats with their values and resolves each text in them, so
  // that a missing translation shows up too.
  static void ExpectAllToAddUp() {
    const std::string report = Stats().CheckHeroStatSources();
    EXPECT_TRUE(report.starts_with("hero stat sources: all match\n")) << report;
    for (int index = 1; index < HeroStatCount; ++index) {  // a missing text would be logged as an error
      if (const Name hint = HeroStatSources::HintKey(HeroStat(index))) LocString("Master", hint).Resolve();
      for (const HeroStatSource& line : Stats().ExplainHeroStat(HeroStat(index)).Lines) {
        line.Name.Resolve();
        line.Detail.Resolve();
      }
    }
  }

 private:
  std::vector<PlayerStats::RunModification> _run;
};

TEST_F(HeroStats, EveryExplanationAddsUpToItsValue) {
  ExpectAllToAddUp();

  for (auto item : {"Item-Xiphos", "Item-WickerShield", "Item-LinenCuirass", "Item-BronzeHelmet", "Item-CopperRing"})
    Wear(item);
  int points = 0;
  // Each attribute gets 7 points more than the one before it. With different amounts, a line that
  // is credited to the wrong attribute can't add up by chance.
  for (StatPoints& attribute : Saved().Stats.ShallowQuery<StatPoints>()) attribute.Points = points += 7;
  Saved().Level.AscendingLevel = 2;
  for (const auto& node : Assets::LoadAll<MasterySkillData>("masteries").Result())
    if (node->Tree() != MasteryTree::Hunting) node->StoreMasterySkill().Level = node->MaxLevel();
  RunModifies<TotalHealthModification>(Modification::Percent(0.15f));
  RunModifies<TotalStrengthModification>(Modification::Percent(0.1f));
  RunModifies<TotalArmourEfficiencyModification>(Modification::Plain(0.3f));  // past the limit
  RunModifies<StaminaCostModification>(Modification::Percent(-0.25f));
  RunModifies<CarryLimitModification>(Modification::Plain(3));
  DungeonStatHooks::PlayerDamageDealtScale = DungeonStatHooks::SkillCooldownScale = 1.25f;
  DungeonStatHooks::EnemyDamageDealtSources = {{1.2f, {}}, {1.5f, {}}};
  auto& ring = Carry<UM_GlassSun>();
  Stats().DamageDealtScaler.Set(&ring, 1.3f);
  Stats().StaminaPriceScaler(StaminaAction::Block).Set(&ring, 0.5f);
  Stats().OutgoingDamageScaler.Set("test", 0.7f);
  ExpectAllToAddUp();
  // The efficiency stops at 0.9, however much the gear and the modification add.
  EXPECT_EQ(Stats().HeroStatValue(HeroStat::ArmourEfficiency), 0.9f);
  // The factors multiply: 1.2 from the ring, 1.2 and 1.5 from the dungeon, together 2.16. The stat
  // shows what lies above 1, so 1.16.
  EXPECT_NEAR(Stats().HeroStatValue(HeroStat::DamageTaken), 1.2 * 1.2 * 1.5 - 1, 1e-5);

  Wear("Item-HuntingBow");
  Learn("Mastery-Hunting-Base");
  Carry<UM_Singularity>();
  ExpectAllToAddUp();
  EXPECT_EQ(Stats().ShootAccuracy(), 1);
  EXPECT_EQ(Stats().CaryWeightHeavy(), 25);
}

TEST_F(HeroStats, PointsCountAtOnceAndPendingOnesOnlyInPreviews) {
  EXPECT_EQ(std::tuple(Stats().Health(), Stats().Stamina(), Stats().Mana(), Stats().EnergyShield()),
            std::tuple(100, 25, 25, 0));

  Saved().Stats.Strength.Points = 24;  // which makes a strength of 100
  // These points are only planned. They show up when a preview is asked for and leave the real
  // value alone.
  Saved().Stats.Vitality.TempPointsToAdd = 3;
  EXPECT_EQ(Stats().Health(), 110);
  // The strength of 100 adds 10 health to the base of 100, and the preview adds 12 more for the
  // three pending points.
  EXPECT_EQ(Stats().HeroStatValue(HeroStat::Health, true), 122);
  EXPECT_FLOAT_EQ(Stats().CalculateDamage(DamageType::Slash, 10, {}), 25);
  EXPECT_FLOAT_EQ(Stats().CalculateDamage(DamageType::Pierce, 10, {}), 10.2f);
  EXPECT_FLOAT_EQ(Stats().CalculateDamage(DamageType::Fire, 10, {}), 10);
  EXPECT_FLOAT_EQ(Stats().CaryWeightHeavy(), 32.2f);

  HeroStatAttributeMap known;
  const HeroStatAttributes ofHealth = Stats().HeroStatAttributesOf(HeroStat::Health, known);
  EXPECT_TRUE(ofHealth.IsFedBy(HeroAttribute::Strength));
  // Vitality belongs to health without being reported as feeding it, so the two questions have
  // different answers and can't replace each other.
  EXPECT_TRUE(ofHealth.Has(HeroAttribute::Vitality) && !ofHealth.IsFedBy(HeroAttribute::Vitality));
  EXPECT_TRUE(Stats().HeroStatAttributesOf(HeroStat::HeadShot, known).IsFedBy(HeroAttribute::Dexterity));
}

TEST_F(HeroStats, PercentagesAddUpAndLeaveMasteriesAlone) {
  Saved().Stats.Strength.Points = 24;
  Learn("Mastery-Warfare-Base", 2);
  RunModifies<TotalStrengthModification>(Modification::Percent(0.1f));
  RunModifies<TotalStrengthModification>(Modification::Percent(0.1f));
  // Both percentages are taken from the 100 of the attribute, giving 20; one on top of the other
  // would give 21. The 8 of the mastery are added afterwards, unscaled.
  EXPECT_EQ(Stats().Strength(), 100 + 20 + 8);
  // Modifications of the run are kept apart from those that this query looks at.
  EXPECT_FALSE(Stats().HasModification<TotalStrengthModification>());

  // Minus 200% would push the maximum below zero, but it stops at 1 and comes back in full when
  // the run ends.
  RunModifies<TotalHealthModification>(Modification::Percent(-2));
  EXPECT_EQ(Hero().Health()->MaxValue(), 1);
  Stats().SetRunModifications();
  EXPECT_EQ(Hero().Health()->MaxValue(), 110);
}

TEST_F(HeroStats, AscensionsAndPointsResizeThePools) {
  const auto pools = [] {
    // Lets the changes to the save reach the pools before they are read.
    Step();
    return std::pair(Hero().Health()->MaxValue(), Hero().Stamina().MaxValue());
  };
  Saved().Level.AscendingLevel = 1;
  EXPECT_EQ(pools(), std::pair(150, 45));
  Saved().Stats.Endurance.Points = 20;
  EXPECT_EQ(pools(), std::pair(150, 125));
  // Taking the points back must shrink the pool again, with nothing left over from the larger
  // size.
  Saved().Stats.Endurance.Points = 0;
  EXPECT_EQ(pools(), std::pair(150, 45));
}

// A roll costs the greater of a base price and a tenth of his stamina. The explanation has a
// single line for whichever of the two applies, so its kind changes when the stamina grows.
TEST_F(HeroStats, TheCardOfARollTellsOnlyThePriceThatCounts) {
  const auto lines = [] { return Stats().ExplainHeroStat(HeroStat::RollCost).Lines; };
  ASSERT_EQ(lines().size(), 1u);
  EXPECT_EQ(lines().front().Kind, HeroStatSourceKind::Base);
  Saved().Stats.Endurance.Points = 40;  // now a tenth of his stamina is more than the base price
  ASSERT_EQ(lines().size(), 1u);
  EXPECT_EQ(lines().front().Kind, HeroStatSourceKind::Stat);
}

TEST_F(HeroStats, GearAndMasteriesReachThePoolsOnceAFrame) {
  Wear("Item-LinenCuirass");
  const auto cuirass = Load<ArmourData>("Item-LinenCuirass");
  const DamagePair armour = cuirass->BaseArmour().front();
  // The armour of the piece enters with a factor of 0.325, while its mass counts in full.
  EXPECT_NEAR(*Stats().ArmourByDamageType().Find(armour.Type), 0.325 * armour.Value, 1e-4);
  EXPECT_FLOAT_EQ(Stats().TotalMass(), cuirass->BaseMass());

  int applied = 0;
  Stats().Applied.Add(&Hero(), [&] { ++applied; });
  for (auto node :
       {"Mastery-Spirit-EnergyShieldAsHp", "Mastery-Spirit-GhostlyVitality", "Mastery-Spirit-LifeChanneling"})
    Load<MasterySkillData>(node)->StoreMasterySkill().Level = 1;
  Step(0.1);
  // Three masteries change before the next frame, yet the stats are applied once for all of them.
  EXPECT_EQ(applied, 1);
  EXPECT_EQ(Hero().EnergyShield().MaxValue(), 50);
  EXPECT_EQ(Hero().EnergyShieldOverflow().MaxValue(), 10);
  // Life channeling lets his 100 health pay for mana as well, and the energy shield counts on top
  // of the pool's own 25.
  EXPECT_EQ(Hero().Mana().TotalAvailableMana(), 25 + 100 + Hero().EnergyShield().Value());
}

TEST_F(HeroStats, TheGlassSunTradesHealthForStamina) {
  Carry<UM_GlassSun>();
  Hero().Stamina().TakeDamage(10);
  Hero().Health()->TakeDamage(10);
  // The ring turns 10 points of stamina damage into 8 and 10 points of health damage into 12.
  EXPECT_EQ(StaminaSpent(), 8);
  EXPECT_EQ(Hero().Health()->Value(), 88);
  EXPECT_FLOAT_EQ(Hero().Stamina().RegenPerSecond(), 36);

  std::vector<HeroStatSources> sections;
  // A card may hold several sections; that of blocking also brings the stamina cost, already
  // lowered by the ring.
  Stats().ExplainHeroStat(HeroStat::Block, sections);
  ASSERT_EQ(sections.size(), 2u);
  EXPECT_EQ(sections[1].Stat, HeroStat::BlockStaminaCost);
  EXPECT_EQ(sections[1].Total, 8);
}

TEST_F(HeroStats, EachNewLevelBringsItsPoints) {
  ExperienceLevel& level = Saved().Level;
  level.Experience = level.CalculateExperience(3) + 1;
  Hero().Health()->TakeDamage(30);
  Hero().ManaPool().TakeDamage(10);
  // More experience within the same level heals nothing.
  level.Experience += 1;
  EXPECT_EQ(Hero().Health()->Value(), 70);

  // This jump passes several levels at once, and none of their points may get lost. A new level
  // also fills his health but not his mana, which stays at 25 - 10.
  level.Experience = level.CalculateExperience(6);
  Step(0.1);
  EXPECT_EQ(Saved().Stats.FreePoints, 10);
  EXPECT_EQ(Saved().Masteries.FreePoints, 3);
  EXPECT_EQ(Saved().Masteries.AvailableMasteriesCount, 1);
  EXPECT_EQ(Hero().Health()->Value(), 100);
  EXPECT_EQ(Hero().ManaPool().Value(), 15);
}

TEST_F(HeroStats, MasteryNodesFollowTheSaveAndDescribeEveryLevel) {
  const auto root = Load<MasterySkillData>("Mastery-Warfare-Base"),
             parry = Load<MasterySkillData>("Mastery-Warfare-Parry");
  EXPECT_FALSE(parry->IsAvailable());
  EXPECT_TRUE(Contains(root->IsDependencyOf(), Ref<MasterySkillData>(parry)));
  // A temporary point already opens the nodes that depend on this one and gives its strength,
  // unlike pending attribute points, which count only in previews.
  root->StoreMasterySkill().TemporaryMasteryPoints = 1;
  EXPECT_TRUE(parry->IsAvailable() && root->Mastery()->IsActive());
  EXPECT_EQ(Stats().Strength(), 8);
  EXPECT_TRUE(root->NextDetails().at(0).Resolve().contains("+8"));

  for (const auto& node : Assets::LoadAll<MasterySkillData>("masteries").Result()) {
    // A brace in the resolved text would be a placeholder that got no value. Beyond the highest
    // level there must be no lines at all.
    for (int level = 1; level <= node->MaxLevel(); ++level)
      for (const LocString& line : node->GetDetailsForLevel(level)) EXPECT_FALSE(line.Resolve().contains('{'));
    EXPECT_TRUE(node->GetDetailsForLevel(node->MaxLevel() + 1).empty());
  }
}

TEST_F(HeroStats, LifeChannelingPaysMissingManaWithAllButHisLastHealth) {
  Health& life = *Hero().Health();
  Learn("Mastery-Spirit-LifeChanneling", 2);  // 1.5 points of health for each point of mana
  // The damage exceeds the pool by 3 points, which cost 3 × 1.5 = 4.5 health and leave him at 96.
  // Even a far larger debt stops at his last point.
  Hero().ManaPool().TakeDamage(Hero().ManaPool().Value() + 3);
  EXPECT_EQ(std::pair(Hero().ManaPool().Value(), life.Value()), std::pair(0, 96));
  Hero().ManaPool().TakeDamage(999);
  EXPECT_EQ(life.Value(), 1);
}
}  // namespace
