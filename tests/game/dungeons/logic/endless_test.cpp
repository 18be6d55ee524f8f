/*
 * Checks the rules of endless stages and one run through them. The rules are pure calculations,
 * while a run keeps its own stage number and layouts and writes its depth through a record to a
 * store, which the test reads back through the same shared pointer.
 */
#include "game/dungeons/logic/week/endless.hpp"

#include <gtest/gtest.h>

#include "tests/game/dungeons/logic/memory_progress.hpp"

namespace {
struct EndlessStore : IEndlessRecordStore {
  int Deepest = 0;
  int DeepestStage() const override { return Deepest; }
  void SetDeepestStage(int stage) override { Deepest = stage; }
};
}  // namespace

TEST(EndlessRules, EnemiesGrowWithEachStageUpToTheLimit) {
  EXPECT_EQ(EndlessRules::EnemyLevel(20, 1, {1, 0}), 20);
  // Growth starts after the first stage: 20 + (6 - 1) * 2 = 30. The second number in the braces is
  // the limit, and 0 means none.
  EXPECT_EQ(EndlessRules::EnemyLevel(20, 6, {2, 0}), 30);
  EXPECT_EQ(EndlessRules::EnemyLevel(20, 6, {2, 25}), 25);
  EXPECT_EQ(EndlessRules::EnemyLevel(20, 6, {2, 40}), 30);
  // The growth is far beyond the range of an int, so the level has to stop at INT_MAX instead of
  // wrapping round.
  EXPECT_EQ(EndlessRules::EnemyLevel(20, INT_MAX, {1000, 0}), INT_MAX);
  EXPECT_THROW(EndlessRules::EnemyLevel(20, 0, {}), std::out_of_range);
}

TEST(EndlessRules, OpenOnceTheLastStageIsCompleted) {
  auto store = std::make_shared<MemoryProgress>();
  DungeonProgress progress(store, std::make_shared<BountyTable>());
  EXPECT_FALSE(EndlessRules::IsUnlocked(progress));
  progress.MarkCompleted({8, 3});
  EXPECT_TRUE(EndlessRules::IsUnlocked(progress));
  EXPECT_TRUE(EndlessRules::Stage(1).IsEndless());
  EXPECT_FALSE(EndlessRules::UnlockStage.IsEndless());
}

TEST(EndlessRun, GoesDeeperUntilItEndsAndRecordsEachStageOnEntry) {
  auto store = std::make_shared<EndlessStore>();
  store->Deepest = 2;
  EndlessRun run(12345, EndlessRecord(store));
  auto first = std::make_shared<const Layout>();
  run.Planned(first);
  EXPECT_EQ(run.StageBefore(), nullptr);
  EXPECT_TRUE(run.Continue());
  EXPECT_EQ(run.StageBefore(), first);
  // The run is in stage 2 now, which only equals the old record. The next stage raises it to 3.
  EXPECT_EQ(store->Deepest, 2);
  EXPECT_TRUE(run.Continue());
  EXPECT_EQ(run.StageBefore(), nullptr);  // the second stage had no layout
  EXPECT_EQ(store->Deepest, 3);

  while (run.Stage() < 7) run.Continue();
  EXPECT_EQ(run.StageSeed(), 7063917335334156097u);  // worked out by another program

  EXPECT_TRUE(run.End(RunEndReason::Failed));
  // The first reason stands: a second end is refused and doesn't overwrite it.
  EXPECT_FALSE(run.End(RunEndReason::Completed));
  EXPECT_EQ(run.EndReason(), RunEndReason::Failed);
  EXPECT_FALSE(run.Continue());
  EXPECT_EQ(run.DeepestReached(), 7);
}
