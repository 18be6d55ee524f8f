/*
 * Checks what a player keeps, earns and loses over the weeks: stars open reward tiers, clears
 * improve records and unlock stages, and a new cycle wipes the progress. Before the wipe, what was
 * reached goes to a callback as a WeekLeftover, from which the unclaimed rewards can be added up,
 * and into a notice for the player. Most tests drive DungeonProgress over a store in memory that
 * they also read and write directly. The last ones check the bounty table's validation, the ledger
 * of daily chests and a rule for old save keys.
 */
#include <gtest/gtest.h>

#include "game/dungeons/logic/week/daily_chests.hpp"
#include "game/dungeons/logic/week/dungeon_save_keys.hpp"
#include "tests/game/dungeons/logic/memory_progress.hpp"

using enum StarMask;

namespace {
RewardBundle Gold(int64_t amount) { return {{{RewardKind::Currency, "gold", amount}}}; }

// Store and Bounty must stay above Progress, whose initializer reads them. Floor 1 has a bundle
// for each of the thresholds 3, 6 and 9, floor 2 just for the first.
struct DungeonProgressTest : testing::Test {
  std::shared_ptr<MemoryProgress> Store = std::make_shared<MemoryProgress>();
  std::shared_ptr<BountyTable> Bounty = std::make_shared<BountyTable>(
      std::vector<int>{3, 6, 9}, std::vector<std::vector<RewardBundle>>{{Gold(10), Gold(20), Gold(30)}, {Gold(100)}});
  DungeonProgress Progress{Store, Bounty};
};
}  // namespace

TEST_F(DungeonProgressTest, TiersOpenWithTheStarsOfTheirFloorAndPayOnce) {
  Store->StarsOf = {{{1, 1}, Trial}, {{1, 2}, Clear | Exploration}, {{1, 3}, All}, {{2, 1}, All}, {{9, 1}, All}};
  // 1 + 2 + 3 stars reach the thresholds 3 and 6 but not 9. The total adds 3 from floor 2 and
  // nothing from the endless floor 9.
  EXPECT_EQ(Progress.FloorStars(1), 6);
  EXPECT_EQ(Progress.TotalStars(), 9);
  EXPECT_EQ(Progress.GetTierState(1, 0), TierState::ToCollect);
  EXPECT_EQ(Progress.GetTierState(1, 1), TierState::ToCollect);
  EXPECT_EQ(Progress.GetTierState(1, 2), TierState::Locked);

  EXPECT_EQ(Progress.TryClaimTier(1, 0), Gold(10));
  EXPECT_EQ(Progress.TryClaimTier(1, 0), std::nullopt);
  EXPECT_EQ(Progress.GetTierState(1, 0), TierState::Collected);
  EXPECT_FALSE(Progress.AllTiersCollected(1));

  // Floors and tiers out of range read as locked and pay nothing; they don't throw.
  for (auto [floor, tier] : {std::pair{0, 0}, {9, 0}, {1, -1}, {1, 3}}) {
    EXPECT_EQ(Progress.GetTierState(floor, tier), TierState::Locked);
    EXPECT_EQ(Progress.TryClaimTier(floor, tier), std::nullopt);
  }
  Store->StarsOf[{2, 2}] = All;  // this floor has no bundle for its second tier
  // The state depends on the stars, 6 by now, and the threshold; the missing bundle matters when
  // the tier is claimed.
  EXPECT_EQ(Progress.GetTierState(2, 1), TierState::ToCollect);
  EXPECT_EQ(Progress.TryClaimTier(2, 1), std::nullopt);
}

TEST_F(DungeonProgressTest, RecordKeepsTheBetterTimeAndTheMoreStarsEachForItself) {
  StageKey stage{2, 1};
  EXPECT_TRUE(Progress.SubmitClear(stage, 40, Clear | Trial));
  // The better time alone makes this a new record. The single star loses to the two already held
  // and isn't merged with them, or the record would show all three.
  EXPECT_TRUE(Progress.SubmitClear(stage, 35, Exploration));
  EXPECT_EQ(Progress.Record(stage), (StageRecord{35, Clear | Trial}));
  EXPECT_FALSE(Progress.SubmitClear(stage, 50, Clear));
  EXPECT_TRUE(Progress.SubmitClear(stage, 50, All));
  EXPECT_EQ(Progress.Record(stage), (StageRecord{35, All}));
  // Were NaN or infinity stored as a time, later comparisons with it would go wrong.
  for (double wrong : {-1.0, double(NAN), double(INFINITY)}) EXPECT_FALSE(Progress.SubmitClear(stage, wrong, All));
  EXPECT_FALSE(Progress.SubmitClear({9, 1}, 1, All));
}

TEST_F(DungeonProgressTest, StagesOpenOneAfterTheOther) {
  EXPECT_TRUE(Progress.IsUnlocked({1, 1}, 0));
  EXPECT_FALSE(Progress.IsUnlocked({1, 2}, 0));
  EXPECT_TRUE(Progress.MarkCompleted({1, 1}));
  EXPECT_FALSE(Progress.MarkCompleted({1, 1}));
  EXPECT_TRUE(Progress.IsUnlocked({1, 2}, 0));

  // The second argument is the number of stages on a floor, needed to find the last stage of the
  // floor before: with 3 that is stage 3 of floor 2, with 2 it is stage 2. Within a floor the
  // stage before decides, so 0 was enough above.
  EXPECT_FALSE(Progress.IsUnlocked({3, 1}, 3));
  Progress.MarkCompleted({2, 2});
  EXPECT_FALSE(Progress.IsUnlocked({3, 1}, 3));
  EXPECT_TRUE(Progress.IsUnlocked({3, 1}, 2));
  EXPECT_FALSE(Progress.MarkCompleted({9, 1}));
  EXPECT_FALSE(Progress.IsUnlocked({9, 1}, 3));
}

TEST_F(DungeonProgressTest, NewCycleStartsAfreshAndLeavesWhatWasReached) {
  Store->StarsOf = {{{1, 1}, All}, {{1, 2}, Clear}};
  // With no cycle stored yet, 5 is adopted in one write and nothing is wiped, so this isn't
  // reported as a new cycle.
  EXPECT_FALSE(Progress.EnsureCycle(5));
  EXPECT_EQ(Store->Writes, 1);
  EXPECT_EQ(Progress.TotalStars(), 4) << "he has played without a clock so far, but in this week";
  EXPECT_FALSE(Progress.EnsureCycle(5));

  Progress.SubmitClear({1, 1}, 30, All);
  Progress.MarkCompleted({1, 1});
  Progress.MarkVisit({2024, 2, 5});
  // 30 February is no valid date, so the visit of the 5th stays and ends up in the notice.
  Progress.MarkVisit({2024, 2, 30});
  Store->Claimed = {{1, 0}, {1, 8}};  // tier 8 was claimed when floors had more tiers

  std::vector<WeekLeftover> leftovers;
  EXPECT_TRUE(Progress.EnsureCycle(6, [&](const WeekLeftover& leftover) { leftovers.push_back(leftover); }));
  EXPECT_EQ(Progress.TryGetNewWeekNotice(), NewWeekNotice(5, 4, DungeonDate{2024, 2, 5}));
  ASSERT_EQ(leftovers.size(), 1u);
  EXPECT_EQ(leftovers[0].OldCycleId(), 5);
  EXPECT_EQ(leftovers[0].FloorStars(1), 4);
  // One bit for each claimed tier: bit 0 and bit 8. The old tier is passed on although the table
  // now has three.
  EXPECT_EQ(leftovers[0].ClaimedTiers(1), 1 << 8 | 1);
  EXPECT_FALSE(Progress.HasCycleProgress());
  EXPECT_EQ(Progress.Record({1, 1}), StageRecord{});
  EXPECT_EQ(Store->Visit, std::nullopt);

  // A claimed tier alone counts as progress, but no mail is sent for it. If the cycle goes back, the progress is
  // deleted without a notice.
  Store->Claimed = {{1, 8}};
  // Emptied so that the last check can tell whether the step back wrote a notice of its own.
  Store->Notice.reset();
  EXPECT_TRUE(Progress.HasCycleProgress());
  EXPECT_TRUE(Progress.EnsureCycle(4, [&](const WeekLeftover&) { ADD_FAILURE(); }));
  EXPECT_FALSE(Progress.HasCycleProgress());
  EXPECT_FALSE(Store->Notice);
}

TEST_F(DungeonProgressTest, PicksTheWeekNoticeThatThePlayerHasNotSeen) {
  CycleSettings settings;
  DungeonDate today = CycleMath::CycleStart(6, settings).AddDays(2);
  auto pick = [&](bool flipped = false) { return Progress.PickWeekNotice(today, settings, flipped); };
  EXPECT_EQ(pick().Kind, WeekNoticeKind::ThisWeek);

  // The old week is 4 and today lies in week 6, which gives the 2 missed weeks below.
  Store->Notice = NewWeekNotice(4, 7, std::nullopt);
  EXPECT_EQ(pick().Kind, WeekNoticeKind::NewWeek);
  EXPECT_EQ(pick().Plan.OldStars, 7);
  EXPECT_EQ(pick().Plan.WeeksMissed, 2);

  Progress.AcknowledgeWeekNotice();
  EXPECT_EQ(pick().Kind, WeekNoticeKind::None);
  // Flipped brings the notice back after it was acknowledged, now with week 5, the one before
  // today's, as the old week.
  EXPECT_EQ(pick(true).Kind, WeekNoticeKind::NewWeek);
  EXPECT_EQ(pick(true).Plan.OldWeekStart, CycleMath::CycleStart(5, settings));

  Store->Notice = NewWeekNotice(6, 7, std::nullopt);  // week 6 isn't over
  EXPECT_EQ(pick().Kind, WeekNoticeKind::None);
}

TEST(WeekLeftover, AddsUpTheRewardsThatNobodyClaimed) {
  BountyTable bounty{{3, 6, 9}, {{Gold(1), Gold(100), Gold(1000)}, {{{{RewardKind::Item, "gold", 1}}}, Gold(100)}, {}}};
  // Floors 1 and 2 have 6 stars, enough for tiers 0 and 1, and bit 0 marks tier 0 of floor 1 as
  // claimed. Floor 3 has 9 stars but no bundles, so it owes nothing.
  WeekLeftover week(5, {6, 6, 9}, {0b001, 0, 0});
  EXPECT_EQ(week.UnclaimedTiers(bounty), (std::vector<std::pair<int, int>>{{1, 1}, {2, 0}, {2, 1}}));
  // Equal rewards are added up, 100 + 100, but the item stays apart: the kind must match as well
  // as the id.
  EXPECT_EQ(week.UnclaimedRewards(bounty),
            (RewardBundle{{{RewardKind::Currency, "gold", 200}, {RewardKind::Item, "gold", 1}}}));
  EXPECT_TRUE(WeekLeftover(5, {}, {}).UnclaimedRewards(bounty).IsEmpty());
}

TEST(BountyTable, NamesEachMistakeOfItsData) {
  auto problemsOf = [](const BountyTable* table) {
    std::vector<std::string> problems;
    BountyTable::Validate(table, problems);
    return problems;
  };
  using Texts = std::vector<std::string>;
  EXPECT_EQ(problemsOf(nullptr), Texts{"bounty table is missing"});

  BountyTable table;
  EXPECT_EQ(problemsOf(&table), (Texts{"no bounty thresholds", "bounty has 0 floors, expected 1..8"}));
  // One table holds many mistakes, to show that validation goes on after the first. Messages count
  // floors from 1 and tiers from 0, so Tiers[3] is floor 4.
  table = {{0, 5, 5}, std::vector(9, std::vector(3, Gold(1)))};
  table.Tiers[1].pop_back();
  // The second bundle gives two messages for one entry; the double space in the latter is where
  // its empty id is printed.
  table.Tiers[3] = {{}, {{{RewardKind::Item, "", 0}}}, Gold(1)};
  EXPECT_EQ(problemsOf(&table), (Texts{"threshold 0 = 0 is outside 1..9", "threshold 2 = 5 does not grow after 5",
                                       "bounty has 9 floors, expected 1..8", "floor 2 has 2 tiers, expected 3",
                                       "floor 4 tier 0 has no rewards", "floor 4 tier 1 has an entry without an id",
                                       "floor 4 tier 1:  amount 0 is not positive"}));
  try {
    // Floor 2 lost its last tier above, so this must throw and not read past the end.
    table.GetTier(2, 2);
    ADD_FAILURE();
  } catch (const std::out_of_range& error) { EXPECT_STREQ(error.what(), "no bounty tier 2 on floor 2"); }
}

TEST(DailyChestLedger, ForgetsTheChestsOfAnotherPlan) {
  struct Chests : IDailyChestStore {
    std::set<Guid> Opened;
    std::optional<DungeonDate> Plan;
    bool IsOpened(const Guid& chestGuid) const override { return Opened.contains(chestGuid); }
    std::optional<DungeonDate> Day() const override { return Plan; }
    void SetDay(DungeonDate day) override { Plan = day; }
    void ClearOpened() override { Opened.clear(); }
  };
  auto store = std::make_shared<Chests>();
  DailyChestLedger ledger(store);
  Guid chest = Guid::FromText("chest");

  // The first day is just stored; true is returned when a different day replaces a stored one and
  // the opened chests are cleared.
  EXPECT_FALSE(ledger.EnsureDay({2024, 1, 1}));
  store->Opened.insert(chest);
  EXPECT_FALSE(ledger.EnsureDay({2024, 1, 1}));
  EXPECT_TRUE(ledger.IsOpened(chest));
  EXPECT_TRUE(ledger.EnsureDay({2024, 1, 8}));
  EXPECT_FALSE(ledger.IsOpened(chest));
}

TEST(DungeonSaveKeys, KnowTheOneDungeonWithAnOldRecord) {
  EXPECT_TRUE(DungeonSaveKeys::UsesLegacyEndlessRecord("c46fe8d8-dc9d-423b-8e2c-690a401cee6b"));
  EXPECT_TRUE(DungeonSaveKeys::UsesLegacyEndlessRecord("{C46FE8D8-DC9D-423B-8E2C-690A401CEE6B}"));
  // Text that is no guid, and a guid that differs in its last digit, give false without an error;
  // case and braces made no difference above.
  for (const char* other : {"", "crypt", "c46fe8d8-dc9d-423b-8e2c-690a401cee6c"})
    EXPECT_FALSE(DungeonSaveKeys::UsesLegacyEndlessRecord(other)) << other;
}
