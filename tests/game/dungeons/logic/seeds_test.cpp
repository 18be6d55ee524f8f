/*
 * Pins the exact results of the dungeon's hashes, seeds and random draws, and the edge cases of
 * its small value types. A seed is a hash of text: the root comes from the dungeon and the date, a
 * floor's from the root, a stage's from the floor, and a named stream of random numbers from the
 * stage. A change to the hashed text or to the number of draws in a call would shift what follows
 * from it, so both are checked.
 */
#include "game/dungeons/logic/dungeon_seeds.hpp"
#include "game/dungeons/logic/slot_roles.hpp"
#include "game/dungeons/logic/stage_key.hpp"
#include "game/dungeons/logic/star_mask.hpp"

#include <gtest/gtest.h>

TEST(DungeonHash64, MatchesPublishedValuesAndJoinsItsParts) {
  EXPECT_EQ(Hash64::Fnv1a(""), 0xCBF29CE484222325);
  EXPECT_EQ(Hash64::Fnv1a("abc"), 0xE71FA2190541574B);
  EXPECT_EQ(Hash64::Of("abc"), 0x0DD490490804B508);
  EXPECT_EQ(Hash64::Of("a", "b"), 0x4B8CA78E7BAAD7AD);
  // Parts are joined by the character 0x1F. The literal is split in two because b is a hex digit
  // and would otherwise be read as part of the escape.
  EXPECT_EQ(Hash64::Of("a", "b"), Hash64::Of("a\x1F"
                                             "b"));
  EXPECT_NE(Hash64::Of("a", ""), Hash64::Of("a"));  // the separator counts

  Guid guid = *Guid::Parse("6F0C1D5E-03AB-4C21-9B7D-0123456789EF");
  // Guids are hashed as lower-case text and numbers as decimal text, so the upper-case input above
  // makes no difference.
  EXPECT_EQ(Hash64::Of(guid, -12, UINT64_MAX),
            Hash64::Of("6f0c1d5e-03ab-4c21-9b7d-0123456789ef", "-12", "18446744073709551615"));
}

TEST(DungeonSeeds, AreMadeOfTextAlone) {
  uint64_t root = DungeonSeeds::Root("crypt", {2025, 3, 5});
  EXPECT_EQ(root, Hash64::Of("dungeon", "crypt", "20250305"));
  uint64_t floor = DungeonSeeds::Floor(root, 2), stage = DungeonSeeds::Stage(floor, 3);
  EXPECT_EQ(floor, Hash64::Of(std::to_string(root), "floor", "2"));
  EXPECT_EQ(stage, Hash64::Of(std::to_string(floor), "stage", "3"));
  EXPECT_EQ(DungeonSeeds::Stream(stage, "layout").NextU64(),
            SplitMix64(Hash64::Of(std::to_string(stage), "layout")).NextU64());
}

// How many numbers a generator gave, found by stepping a fresh one until both agree.
static int Draws(SplitMix64 generator, uint64_t seed) {
  // The generator came by value, so this draw does not move the caller's. If it has given n
  // numbers, its next one equals the fresh generator's number at index n.
  uint64_t next = generator.NextU64();
  SplitMix64 fresh(seed);
  for (int draws = 0; draws < 100; ++draws)
    if (fresh.NextU64() == next) return draws;
  return -1;
}

TEST(SplitMix64, GivesThePublishedSequence) {
  SplitMix64 random(0);
  for (uint64_t expected : std::initializer_list<uint64_t>{0xE220A8397B1DCDAF, 0x6E789E6AA1B965F4, 0x06C45D188009454F})
    EXPECT_EQ(random.NextU64(), expected);
  EXPECT_NEAR(SplitMix64(0).NextDouble(), 0.88331, 0.00001);
}

TEST(SplitMix64, DrawsAsOftenAsEachCallSays) {
  auto drawsOf = [](auto call) {
    SplitMix64 random(7);
    call(random);
    return Draws(random, 7);
  };
  std::vector<int> none, one{5}, three{4, 4, 4};
  EXPECT_EQ(drawsOf([&](SplitMix64& r) {
              r.Shuffle(none);
              r.Shuffle(one);
            }),
            0);
  // Shuffling n items takes n - 1 draws, as the last one has nothing left to swap with; OrderBy
  // draws a key for each item.
  EXPECT_EQ(drawsOf([&](SplitMix64& r) { r.Shuffle(three); }), 2);
  EXPECT_EQ(drawsOf([&](SplitMix64& r) { r.OrderBy(none); }), 0);
  EXPECT_EQ(drawsOf([&](SplitMix64& r) { r.OrderBy(three); }), 3);
  // An empty list of weights still costs a draw, and so does Chance(0) below, so the numbers after
  // such a call don't depend on its arguments.
  EXPECT_EQ(drawsOf([&](SplitMix64& r) { EXPECT_EQ(r.WeightedIndex({}), -1); }), 1);
  EXPECT_EQ(drawsOf([&](SplitMix64& r) {
              r.NextInt(5);
              r.NextInt(2, 9);
              r.Chance(0);
            }),
            3);
}

TEST(SplitMix64, ChoosesAsItsNumbersSay) {
  // From seed 0: 0.88331, 0.43153, 0.02643, …
  EXPECT_EQ(SplitMix64(0).NextInt(10), 8);
  EXPECT_EQ(SplitMix64(0).NextInt(5, 15), 13);
  // The width is -10: -8.8 is cut toward zero to -8, and 5 - 8 = -3.
  EXPECT_EQ(SplitMix64(0).NextInt(5, -5), -3);                  // counts down
  EXPECT_EQ(SplitMix64(0).NextInt(INT_MIN, INT_MAX), INT_MIN);  // the width wraps to -1
  // The draws are sort keys, smallest first: c got 0.02643, b 0.43153 and a 0.88331.
  EXPECT_EQ(SplitMix64(0).OrderBy(std::vector<std::string>{"a", "b", "c"}), (std::vector<std::string>{"c", "b", "a"}));
  std::vector<int> order{0, 1, 2, 3};
  SplitMix64(0).Shuffle(order);  // swaps 3 with 3, then 2 with 1, then 1 with 0
  EXPECT_EQ(order, (std::vector{2, 0, 1, 3}));

  SplitMix64 random(1);
  for (int i = 0; i < 20; ++i) {
    EXPECT_EQ(random.WeightedIndex(std::array{0.0, 0.0, 5.0}), 2);
    // With no weight above zero the last index is taken.
    EXPECT_EQ(random.WeightedIndex(std::array{0.0, 0.0}), 1);
  }
  // 0.88331 of the sum 10 is 8.8, which lies past 3 and 3 + 5.
  EXPECT_EQ(SplitMix64(0).WeightedIndex(std::array{3.0, 5.0, 2.0}), 2);
}

TEST(SlotRoles, FallBackToTheNextBestKind) {
  using List = std::vector<const char*>;
  List melee{"m"}, ranged{"r"}, wand{"w"}, staff{"s"}, none;
  std::string picked;
  for (auto slot : {EnemySlotType::Melee, EnemySlotType::Ranged, EnemySlotType::Wand, EnemySlotType::Staff}) {
    picked += SlotRoles::Pick(slot, melee, ranged, wand, staff, 0);
    picked += SlotRoles::Pick(slot, melee, ranged, none, none, 0);
    picked += SlotRoles::Pick(slot, none, ranged, wand, none, 0);
  }
  // A row for each slot, a column for each set of lists: all four, then melee and ranged, then
  // ranged and wand.
  EXPECT_EQ(picked,
            "mmr"
            "rrr"
            "wmw"
            "smw");
  EXPECT_EQ(SlotRoles::Pick(EnemySlotType::Staff, none, none, none, none, 0.5), nullptr);

  std::vector<const char*> three{"0", "1", "2"};
  EXPECT_STREQ(SlotRoles::PickFrom(three, 0.9999), "2");
  EXPECT_STREQ(SlotRoles::PickFrom(three, -1), "0");
  EXPECT_STREQ(SlotRoles::PickFrom(three, 1.5), "2");
}

TEST(DungeonDate, CountsDaysAndKnowsTheCalendar) {
  EXPECT_EQ(DungeonDate(2024, 1, 1).DayNumber(), 738885);
  // 366 days of 2024, then 31 + 28 + 4 in 2025.
  EXPECT_EQ(DungeonDate(2025, 3, 5).DaysSince({2024, 1, 1}), 429);
  EXPECT_EQ(DungeonDate(2024, 12, 31).AddDays(1), DungeonDate(2025, 1, 1));
  EXPECT_EQ(DungeonDate::FromDayNumber(3652058), DungeonDate(9999, 12, 31));
  EXPECT_THROW(DungeonDate::FromDayNumber(3652059), std::out_of_range);
  EXPECT_THROW(DungeonDate(1, 1, 1).AddDays(-1), std::out_of_range);
  EXPECT_LT(DungeonDate(2024, 1, 31), DungeonDate(2024, 2, 1));
  EXPECT_EQ(DungeonDate(987, 1, 2).ToString(), "0987-01-02");

  EXPECT_TRUE(DungeonDate::FromKey(20240229).IsValid());
  // FromKey takes the key apart without checking it, so a day that doesn't exist can be printed
  // but not counted.
  DungeonDate wrong = DungeonDate::FromKey(20230229);
  EXPECT_EQ(wrong.ToString(), "2023-02-29");
  EXPECT_FALSE(wrong.IsValid());
  EXPECT_THROW(wrong.DayNumber(), std::out_of_range);
  for (DungeonDate other : {DungeonDate(), DungeonDate(2024, 13, 1), DungeonDate(10000, 1, 1), DungeonDate(2024, 1, 0)})
    EXPECT_FALSE(other.IsValid()) << other.ToString();
}

TEST(StageKey, OrdersByFloorFirst) {
  EXPECT_LT(StageKey(3, 1), StageKey(3, 2));
  EXPECT_LT(StageKey(3, 2), StageKey(4, 1));
  EXPECT_EQ(StageKey(2, 3).ToString(), "F2S3");
  EXPECT_TRUE(StageKey(8, 3).IsValid());
  for (StageKey wrong : {StageKey(9, 1), StageKey(1, 0), StageKey(1, 4), StageKey()}) EXPECT_FALSE(wrong.IsValid());
  // Floor 9 is outside the valid floors 1 to 8. Its stages are endless, start at 1 and may go past
  // 3.
  EXPECT_TRUE(StageKey(9, 7).IsEndless());
  EXPECT_FALSE(StageKey(9, 0).IsEndless());
}

TEST(StarMask, HoldsAStarForEachSlot) {
  StarMask mask = StarMask::Clear | ToMask(ObjectiveSlot::Trial);
  EXPECT_TRUE(Has(mask, ObjectiveSlot::Trial));
  EXPECT_FALSE(Has(mask, ObjectiveSlot::Exploration));
  EXPECT_EQ(Count(mask), 2);
  // Bit 8 belongs to none of the three stars.
  EXPECT_EQ(Count(StarMask(8)), 0);
}
