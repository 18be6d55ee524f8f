#include "game/dungeons/logic/rooms/enemy_levels.hpp"
#include "game/dungeons/logic/rooms/guarded_chests.hpp"
#include "game/dungeons/logic/rooms/order_chest_guards.hpp"

#include <gtest/gtest.h>

namespace {
const Guid GuardedBlock = *Guid::Parse("6f0c1d5e-03ab-4c21-9b7d-0123456789ef");
}

TEST(GuardedChests, GiveSilverTheBottomOfTheOdds) {
  using enum GuardedChestTier;
  constexpr double nan = std::numeric_limits<double>::quiet_NaN();
  for (auto [unit, wooden, silver, tier] : {std::tuple{0.05, 0.3, 0.1, Silver},
                                            {0.1, 0.3, 0.1, Wooden},
                                            {0.39, 0.3, 0.1, Wooden},
                                            {0.4, 0.3, 0.1, None},
                                            {0.99, 0.0, 7.0, Silver},
                                            {0.0, nan, -1.0, None}})
    EXPECT_EQ(GuardedChests::TierOf(unit, {.Wooden = wooden, .Silver = silver}), tier) << unit;
}

TEST(GuardedChests, RollBySpot) {  // the spots a, b, c and d roll 0.326, 0.448, 0.3002 and 0.229
  auto tier = [](const char* spot) { return GuardedChests::Tier(GuardedBlock, spot, {.Wooden = 0.1, .Silver = 0.3}); };
  EXPECT_EQ(tier("a"), GuardedChestTier::Wooden);
  EXPECT_EQ(tier("b"), GuardedChestTier::None);
  EXPECT_EQ(tier("c"), GuardedChestTier::Wooden);
  EXPECT_EQ(tier("d"), GuardedChestTier::Silver);
  GuardedChests::DebugForce = GuardedChestTier::None;
  EXPECT_EQ(tier("d"), GuardedChestTier::None);
  GuardedChests::DebugForce = std::nullopt;

  EXPECT_EQ(GuardedChests::GuardCount(GuardedBlock, "a", 1, 3), 3);  // the spot rolls 0.900
  EXPECT_EQ(GuardedChests::GuardCount(GuardedBlock, "b", 1, 3), 2);  // the spot rolls 0.336
  EXPECT_EQ(GuardedChests::GuardCount(GuardedBlock, "a", 2, 1), 2);
  EXPECT_EQ(GuardedChests::GuardKey("spot", 2), "spot/guard/2");
  EXPECT_EQ(GuardedChests::GuardStream(GuardedBlock, "spot", 2).NextDouble(), 0.02562194456621758);
}

TEST(ChestGuardLock, OpensOnceWhenNoGuardIsLeftOrExpected) {
  int opened = 0;
  auto lock = [&](int guards) {
    ChestGuardLock made(guards);
    made.Unlocked = [&] { ++opened; };
    return made;
  };

  ChestGuardLock none = lock(0);
  EXPECT_FALSE(none.IsLocked());
  none.ForceUnlock();
  EXPECT_EQ(opened, 0);

  ChestGuardLock two = lock(2);
  two.GuardDied();
  two.TryUnlock();
  two.GuardSpawned(true);
  two.GuardDied();
  EXPECT_TRUE(two.IsLocked()) << "one is still to come";
  two.GuardSpawned(true);
  EXPECT_EQ(two.Alive(), 1);
  two.GuardDied();
  EXPECT_FALSE(two.IsLocked());
  two.GuardSpawned(true);
  EXPECT_EQ(two.Alive(), 0);
  EXPECT_EQ(opened, 1);

  ChestGuardLock failed = lock(1);
  failed.GuardSpawned(false);
  EXPECT_FALSE(failed.IsLocked());
  ChestGuardLock forced = lock(3);
  forced.ForceUnlock();
  forced.ForceUnlock();
  EXPECT_EQ(opened, 3);
}

TEST(OrderChestGuards, RollByOrderAndSpot) {
  EXPECT_TRUE(OrderChestGuards::Guarded("order", "spot", 0.1015));
  EXPECT_FALSE(OrderChestGuards::Guarded("order", "spot", 0.1014));
  OrderChestGuards::DebugForce = false;
  EXPECT_FALSE(OrderChestGuards::Guarded("order", "spot", 1));
  OrderChestGuards::DebugForce.reset();

  EXPECT_EQ(OrderChestGuards::Count("order", "spot", -3, 2), 0);
  EXPECT_EQ(OrderChestGuards::Count("order", "spot", 4, 1), 4);
  EXPECT_EQ(OrderChestGuards::GuardStream("order", "spot", 1).NextDouble(), 0.7089202849662286);
}

TEST(OrderChestGuards, ChooseFromTheirTables) {
  constexpr std::array steps{10, 20, 30};
  EXPECT_EQ(OrderChestGuards::PresetIndex(25, 0, steps), 2);
  EXPECT_EQ(OrderChestGuards::PresetIndex(25, 3, steps), 3);
  EXPECT_EQ(OrderChestGuards::PresetIndex(25, -1, {}), 0);

  auto pick = [](double unit, std::vector<float> weights) { return OrderChestGuards::PickWeighted(unit, weights); };
  EXPECT_EQ(pick(0.5, {}), -1);
  EXPECT_EQ(pick(0.5, {0, 0}), -1);
  EXPECT_EQ(pick(0, {-1, 2}), 1);
  EXPECT_EQ(pick(0.5, {1, 1, 2}), 2);
  EXPECT_EQ(pick(0.49, {1, 1, 2}), 1);
  EXPECT_EQ(pick(1, {1, 2, 0}), 1);

  const std::vector<std::string> prefixes{"Iron", "Iron Keep", "", "Iron Keep"};
  EXPECT_EQ(OrderChestGuards::MatchPrefix(prefixes, "Iron Keep Gate"), 1);
  EXPECT_EQ(OrderChestGuards::MatchPrefix(prefixes, "Irons"), 0);
  EXPECT_EQ(OrderChestGuards::MatchPrefix(prefixes, "iron"), -1);
  EXPECT_EQ(OrderChestGuards::MatchPrefix(prefixes, ""), -1);
}

TEST(EnemyLevels, FollowThePlayer) {
  EnemyLevelRule rule{.ShareOfPlayerLevel = 0.5, .MinLevel = 1, .JitterMin = -1, .JitterMax = 2};
  EXPECT_EQ(EnemyLevels::Level(rule, 5, 0), 1) << "2.5 rounds to the even 2";
  EXPECT_EQ(EnemyLevels::Level(rule, 5, 0.99), 4);
  EXPECT_EQ(EnemyLevels::Level(rule, 7, 0.3), 4) << "3.5 rounds to the even 4";
  EXPECT_EQ(EnemyLevels::Level(rule, 0, 0), 1);
  rule.MinLevel = 9;
  EXPECT_EQ(EnemyLevels::Level(rule, 5, 0.5), 9);
  EXPECT_EQ(OrderChestGuards::EnemyLevel(20, 1, 1, 0.75), 22);
}
