// What a run came to, and how the player hears of it.
#include "game/app/gameplay/story_mode_launcher.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_meta.hpp"
#include "game/dungeons/launcher/dungeon_return.hpp"
#include "game/dungeons/run/summary/dungeon_summary_flow.hpp"
#include "game/ui/kit/windows/window_base.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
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

// Stands in for the window: answers when the test says so.
struct Board : Component, IDungeonSummaryWindow {
  static inline std::vector<std::string> Shown;
  static inline std::optional<bool> Answer;

  Task<> InitializeAsync(Ptr<const DungeonRunSummary> summary, Mode mode, bool canContinue) override {
    Shown.push_back(fmt::format("{} of {}{}", EnumName(mode), summary->Key.Stage, canContinue ? ", on?" : ""));
    co_return;
  }
  Task<bool> WaitForResult() const override {
    co_await Wait::Until({}, [] { return Answer.has_value(); });
    co_return *Answer;
  }
};

TEST_F(RunSummary, AsksWhetherTheHeroGoesOn) {
  WindowManager::Creator = [](WindowBase& model) -> Ref<WindowBase> {
    WindowBase& window = Clone(model);
    window.Object().Add<Board>();
    return &window;
  };
  Board::Shown.clear();
  Board::Answer.reset();
  Play(1);
  auto other = Finish(WindowManager::OpenWindowAsync(TWindowHandler<WindowBase>("Window-Language")));
  const Task<bool> answer = DungeonSummaryFlow::ShowStageAsync(true);
  Step(3);
  EXPECT_TRUE(Board::Shown.empty()) << "it doesn't cover other windows";
  other->Close();
  ASSERT_TRUE(StepUntil([] { return !Board::Shown.empty(); }));
  Step(2);
  EXPECT_FALSE(answer.Done());
  Board::Answer = false;
  EXPECT_FALSE(Finish(answer));
  WindowManager::CloseAllWindows();

  Play(1, RunEndReason::LeftEarly);
  DungeonReturn::SetPendingResult(RunEndReason::LeftEarly);
  Facade::StoryMode->ReturnedFromDungeon.Raise();
  Step(3);
  EXPECT_EQ(Board::Shown, (std::vector<std::string>{"Stage of 1, on?", "Floor of 1"}));
}
}  // namespace
