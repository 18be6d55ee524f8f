// What a run came to, and how the player hears of it.
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_meta.hpp"
#include "game/dungeons/run/summary/dungeon_summary_flow.hpp"
#include "tests/game/dungeons/placed_block.hpp"

namespace {
class RunSummary : public DungeonTest {
 public:
  const DungeonRunSummary& Play(double seconds, RunEndReason reason = RunEndReason::Completed) {
    EndRun(RunEndReason::Abandoned);
    StartRun();
    Step(seconds);
    EndRun(reason);
    return *DungeonRunSummary::Last;
  }
};

TEST_F(RunSummary, KnowsARecord) {
  EXPECT_TRUE(Play(2).NewRecord) << "there was none";
  auto progress = DungeonServices::Meta->For(Dungeon);
  progress->SubmitClear({1, 1}, 2, StarMask::Clear);
  progress->Store().SetStars({1, 1}, StarMask::Clear);
  EXPECT_FALSE(Play(3).NewRecord);
  EXPECT_TRUE(Play(1).NewRecord);

  const DungeonRunSummary& failed = Play(1, RunEndReason::Failed);
  EXPECT_FALSE(failed.NewRecord);
  EXPECT_EQ(failed.CycleStars, StarMask::Clear);
  EXPECT_EQ(failed.Key, (StageKey{1, 1}));
  EXPECT_FALSE(failed.HasObjectives());
  StartRun();
  EndRun(RunEndReason::Abandoned);
  EXPECT_EQ(DungeonRunSummary::Last.Get(), &failed) << "an abandoned run is none";
}

TEST_F(RunSummary, IsOnlyShownForWhatWasCleared) {
  EXPECT_TRUE(DungeonSummaryFlow::ShowStageAsync(true).Done()) << "nothing was played yet";
  Play(1, RunEndReason::Failed);
  const Task<bool> answer = DungeonSummaryFlow::ShowStageAsync(true);
  ASSERT_TRUE(answer.Done());
  EXPECT_TRUE(answer.Result());
  EXPECT_FALSE(Finish(DungeonSummaryFlow::ShowStageAsync(false)));
}
}  // namespace
