/*
 * Checks the stores that keep a dungeon's progress and its daily chests in the hero's save. The
 * tests change the save directly through Saved() and then ask a store that already exists, which
 * works because the stores read the save on each call and keep no copy. Missing or impossible
 * values must read as nothing.
 */
#include "game/dungeons/meta/dungeon_progress_store.hpp"

#include "game/dungeons/meta/dungeon_daily_chest_store.hpp"
#include "tests/game/support/game_test.hpp"

namespace {
struct DungeonProgressStoreTest : GameTest {
  static constexpr StageKey Stage{2, 3};
  static DungeonMeta& Saved() { return HeroSave().Progress.DungeonMeta["crypt"]; }
};

TEST_F(DungeonProgressStoreTest, WhatIsOnlyReadOrClearedLeavesNoTrace) {
  DungeonProgressStore store("crypt");
  EXPECT_EQ(store.GetStars(Stage), StarMask::None);
  EXPECT_FALSE(store.IsTierClaimed(2, 1));
  EXPECT_FALSE(store.IsCompleted(Stage));
  EXPECT_FALSE(store.CycleId());
  store.SetStars(Stage, StarMask::None);
  store.SetTierClaimed(2, 1, false);
  store.SetRecord(Stage, {});
  store.SetCompleted(Stage, false);
  // A sum of zero means that all three collections are empty. Reading must not insert an entry,
  // and neither must writing a default value.
  EXPECT_EQ(Saved().Stages.Count() + Saved().ClaimedTiers.Count() + HeroSave().Progress.Dungeons.Count(), 0);

  store.SetTierClaimed(2, 1, true);
  EXPECT_TRUE(Saved().ClaimedTiers.TryGetItem("F2T1"));
  store.SetTierClaimed(2, 1, false);
  // Taking a claim back removes its entry instead of storing false.
  EXPECT_FALSE(Saved().ClaimedTiers.TryGetItem("F2T1"));
}

TEST_F(DungeonProgressStoreTest, NonsenseInASaveCountsAsNothing) {
  DungeonProgressStore store("crypt");
  // 12 is 8 + 4. One of these bits is the Trial star, and the other belongs to no star and is
  // dropped.
  Saved().Stages["F2S3"].Stars = 12;
  EXPECT_EQ(store.GetStars(Stage), StarMask::Trial);
  // Read as year, month and day this is 31 February, so it must give no date at all.
  Saved().LastVisit = 20240231;
  EXPECT_FALSE(store.LastVisit());
  Saved().NewWeek.Pending = true;
  Saved().NewWeek.LastVisit = 20240231;
  EXPECT_EQ(store.NewWeekNotice(), NewWeekNotice());
  Saved().Chests.Day = 20240231;
  EXPECT_FALSE(DungeonDailyChestStore("crypt").Day());
}

TEST_F(DungeonProgressStoreTest, ChestsBelongToOnePlan) {
  const auto store = std::make_shared<DungeonDailyChestStore>("crypt");
  const Guid chest = Guid::FromText("chest");
  DailyChestLedger ledger(store);
  ledger.EnsureDay({2024, 3, 4});
  store->MarkOpened(chest);
  // Asking for the same day again keeps the opened chests, and the date a week later clears them.
  ledger.EnsureDay({2024, 3, 4});
  EXPECT_TRUE(ledger.IsOpened(chest));
  ledger.EnsureDay({2024, 3, 11});
  EXPECT_FALSE(ledger.IsOpened(chest));
}
}  // namespace
