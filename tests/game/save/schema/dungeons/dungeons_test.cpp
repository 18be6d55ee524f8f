/*
 * Checks that the saved map of a dungeon lasts for one calendar day, and that pending weeks and
 * their floors are found by keys made of text.
 */
#include "game/save/schema/dungeons/dungeons.hpp"

#include "game/save/schema/dungeons/pending_dungeon_weeks.hpp"

TEST(DungeonCache, ForgetsTheMapOfAnyOtherDay) {
  auto dungeons = Make<Dungeons>("Dungeons");
  DungeonCache& cache = (*dungeons)["crypt"].DailyCache;
  cache.UpdateDate(DateTime(2024, 3, 5));
  // Holds the block itself, so that it outlives its removal from the map.
  Ptr<DungeonMapBlockCache> block = &cache.Map["block"];
  block->Seen["chest"].State = true;
  int removed = 0;
  auto count = [&](auto&, auto&) { ++removed; };
  cache.Map.PropertyRemoved.Add(dungeons.Get(), count);
  block->Seen.PropertyRemoved.Add(dungeons.Get(), count);

  cache.UpdateDate(DateTime(2024, 3, 5, 12));
  EXPECT_EQ(removed, 0);
  // Noon is the same day, so the stored midnight stays.
  EXPECT_EQ(cache.CachedAt, DateTime(2024, 3, 5));
  cache.UpdateDate(DateTime(2024, 3, 4));
  // One removal is the block's and one the chest's within it. An earlier day clears the map just
  // as a later one would.
  EXPECT_EQ(removed, 2);
  EXPECT_EQ(cache.Map.Count(), 0);
  EXPECT_EQ(cache.CachedAt, DateTime(2024, 3, 4));
}

TEST(PendingDungeonWeeks, AreKnownByDungeonAndWeek) {
  auto weeks = Make<PendingDungeonWeeks>("PendingDungeonWeeks");
  PendingDungeonWeek& week = (*weeks)[PendingDungeonWeeks::KeyOf("c46fe8d8", 17)];
  EXPECT_EQ(week.Key(), "c46fe8d8-17");
  EXPECT_EQ(week.Floors[3].Floor(), 3);
  // A key that isn't a number gives floor 0.
  EXPECT_EQ(week.Floors["x"].Floor(), 0);
}
