/*
 * Checks how experience and levels turn into each other for a hero and an item, where gaining
 * stops until the hero ascends, and what taking masteries back costs. Each test gets a fresh
 * PlayerRecord from the fixture. The expected figures are written out, so a new curve or price has
 * to be entered here too.
 */
#include "game/save/schema/hero/player_record.hpp"
#include "game/save/schema/items/inventory_item.hpp"
#include "tests/logged.hpp"

namespace {
struct Growth : testing::Test {
  Ptr<PlayerRecord> Hero = Make<PlayerRecord>("Player");
  ExperienceLevel& Level = Hero->Level;
};
}  // namespace

TEST_F(Growth, FollowsTheCurveOfTheHeroOrOfAnItem) {
  auto sword = MakeItem<InventoryItemEquipment>(Guid::New());
  const struct {
    int Level, OfHero, OfItem;
  } curve[]{{-3, 0, 0},
            {1, 0, 0},
            {2, 10, 275},
            {3, 110, 1225},
            {4, 240, 2580},
            {5, 810, 3510},
            {6, 1510, 6310},
            {7, 2410, 9910},
            {10, 6310, 25510},
            {12, 9910, 39910},
            {20, 32310, 129510},
            {50, 230310, 921510},
            {90, 774310, 3097510},
            {95, 774310, 3097510}};
  for (auto& row : curve) {
    EXPECT_EQ(Level.CalculateExperience(row.Level), row.OfHero) << row.Level;
    EXPECT_EQ(sword->ExperienceLevel.CalculateExperience(row.Level), row.OfItem) << row.Level;
    // Levels up to 1 all cost 0, and CalculateLevel ends at 89, so neither end can be turned back.
    // In between, 10 gives level 2 and 9 still gives 1.
    if (row.Level < 2 || row.Level >= 90) continue;
    EXPECT_EQ(Level.CalculateLevel(row.OfHero), row.Level);
    EXPECT_EQ(Level.CalculateLevel(row.OfHero - 1), row.Level - 1);
  }
  EXPECT_EQ(Level.CalculateLevel(-1), 0);
  EXPECT_EQ(Level.CalculateLevel(2'000'000'000), 89);

  sword->ExperienceLevel.SetupScalersBasedOnItemRarityStars(5);
  EXPECT_EQ(sword->ExperienceLevel.CalculateExperience(4), 7678);
  EXPECT_EQ(sword->ExperienceLevel.CalculateExperience(5), 9910);
  sword->ExperienceLevel.SetupScalersBasedOnItemRarityStars(1);
  EXPECT_EQ(sword->ExperienceLevel.CalculateExperience(3), 540);

  Level.PrintLevelsAndExperience(1);
  EXPECT_THAT(TakeInfos(), testing::ElementsAre("lv.:   1, exp:     0", "lv.:   2, exp:    10"));
}

TEST_F(Growth, StopsAtTheNextAscension) {
  std::vector<int> told;
  Level.Experience.ValueChanged.Add(Hero.Get(), [&](auto& change) { told.push_back(change.NewValue); });
  Level.AddExperience(9);
  EXPECT_EQ(Level.Level(), 1);
  Level.AddExperience(1);
  EXPECT_EQ(Level.Level(), 2);
  Level.AddExperience(0);
  Level.AddExperience(-5);
  Level.AddExperience(5990);
  EXPECT_EQ(Level.Level(), 9);
  EXPECT_FALSE(Level.ReadyForAscension());
  // The largest int must not overflow the sum of 6000: experience stops at 6310, where level 10
  // begins, and the point added next is lost without an event.
  Level.AddExperience(2'147'483'647);
  EXPECT_TRUE(Level.ReadyForAscension());
  Level.AddExperience(1);
  EXPECT_THAT(told, testing::ElementsAre(9, 10, 6000, 6310));

  Level.AscendingLevel += 1;
  Level.AddExperience(1);
  EXPECT_EQ(Level.Experience, 6311);
}

TEST_F(Growth, CostsGoldToTakeBack) {
  Masteries& masteries = Hero->Masteries;
  EXPECT_EQ(masteries.GetDowngradePrice(0), 0);
  EXPECT_EQ(masteries.GetDowngradePrice(3), 500 + 550 + 600);
  // Each point taken back makes the next 50 dearer: 500 + 89 * 50 = 4950, then 5000, which is the
  // highest price.
  masteries.TotalDowngradedPoints = 89;
  EXPECT_EQ(masteries.GetDowngradePrice(3), 4950 + 5000 + 5000);

  EXPECT_EQ(masteries.Count(), 0);
  EXPECT_EQ(masteries.ActiveSkillSlots.Count(), 3);
}
