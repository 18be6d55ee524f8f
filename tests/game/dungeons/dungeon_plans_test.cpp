/*
 * Checks how DungeonPlans lays out the Crypt's stages, shares the result and links it to the
 * blocks of the stage being played. Plans are made asynchronously and cached by date, so the tests
 * wait for them with Finish and then look up a stage by its key. The stage being played is set
 * apart from that cache through SetCurrent, with the block instances in the order of the layout.
 */
#include "game/dungeons/meta/dungeon_plans.hpp"

#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "tests/game/support/game_test.hpp"

namespace {
struct DungeonPlansTest : GameTest {
  static constexpr DungeonDate Monday{2026, 3, 2};

  Ptr<DungeonSettings> Crypt;

  void SetUp() override {
    GameTest::SetUp();
    Crypt = Load<DungeonSettings>("Dungeon-Crypt");
  }
  static DungeonPlans& Plans() { return *DungeonPlans::Instance; }
  std::shared_ptr<DayPlan> Plan(DungeonDate date = Monday) { return Finish(Plans().GetDayPlanAsync(Crypt, date), 60); }
};

TEST_F(DungeonPlansTest, AWeekIsPlannedOnceForAllWhoAsk) {
  const CancelSource gaveUp = CancelSource::New();
  // Both calls are made before the cancelling, so they can share one piece of work. The first
  // caller's giving up ends its own wait but must not take the plan from the second.
  const auto first = Plans().GetDayPlanAsync(Crypt, Monday, gaveUp), second = Plans().GetDayPlanAsync(Crypt, Monday);
  gaveUp.Cancel();
  const auto plan = Finish(second, 60);
  EXPECT_TRUE(first.Done());
  // This compares pointers: a later caller gets the same plan, not an equal one.
  EXPECT_EQ(Plan(), plan);
  EXPECT_EQ(Plans().TryGetCached(Crypt, Monday), plan);
  EXPECT_FALSE(Plans().TryGetCached(Crypt, Monday.AddDays(7)));

  const std::string hash = Finish(Plans().ContentHashAsync(Crypt));
  EXPECT_EQ(hash.size(), 16u);
  Plans().ClearCache();
  const auto again = Plan();
  EXPECT_NE(again, plan);
  // The plan was made anew, yet its layout has the same hash, so the result depends on the date
  // and the content and not on what was planned before.
  EXPECT_EQ(again->TryGet({1, 1})->Layout()->Hash, plan->TryGet({1, 1})->Layout()->Hash);
  EXPECT_EQ(Finish(Plans().ContentHashAsync(Crypt)), hash);
}

TEST_F(DungeonPlansTest, AYearOfWeeksCanBeLaidOut) {
  int failed = 0;
  for (int week = 0; week < 52; ++week)
    for (const FloorPlan& floor : Plan(Monday.AddDays(7 * week))->Floors)
      for (const StagePlan& stage : floor.Stages) {
        if (stage.Generation.Success()) continue;
        ++failed;
        // ADD_FAILURE lets the loop go on, so one run of the test lists each failed stage with its
        // reason.
        ADD_FAILURE() << "week " << week << " " << stage.Key.ToString() << " " << int(stage.Generation.Failure);
      }
  EXPECT_EQ(failed, 0);
}

TEST_F(DungeonPlansTest, ALayoutOutlivesTheGameThatMadeIt) {
  // Just the layout is kept. What it says about its blocks must not hang on the plan or on assets
  // that go away with the game.
  std::shared_ptr<const Layout> layout = Plan()->TryGet({1, 1})->Generation.Layout;
  const auto running = Plans().GetDayPlanAsync(Crypt, Monday.AddDays(7));  // may still run when the game ends
  EndGame();
  StartGame();
  Step();
  EXPECT_FALSE(layout->Blocks.front().Block->PrefabGuid.empty());
}

TEST_F(DungeonPlansTest, TheStageThatIsPlayedKnowsItsBlocks) {
  auto stage = std::make_shared<StagePlan>(*Plan()->TryGet({1, 1}));
  auto& start = Create("start").Add<DungeonBlock>();
  auto& third = Create("third").Add<DungeonBlock>();
  // Instances match the layout's blocks by index. The null stands for a block without an instance
  // and must not shift the third one to Blocks[1].
  const std::vector<Ref<DungeonBlock>> instances{&start, nullptr, &third};
  Plans().SetCurrent(stage, instances);
  EXPECT_EQ(Plans().TryGetPlaced(&start), &stage->Layout()->Blocks[0]);
  EXPECT_EQ(Plans().TryGetPlaced(&third), &stage->Layout()->Blocks[2]);
  // Without a stage the instances are ignored, and the links from before are cleared.
  Plans().SetCurrent(nullptr, instances);
  EXPECT_FALSE(Plans().TryGetPlaced(&start));
  EXPECT_FALSE(Plans().CurrentStage());

  EXPECT_EQ(Plans().KeyOf(Plans().SettingsOf(Crypt, {3, 2})), (StageKey{3, 2}));
  EXPECT_FALSE(Plans().SettingsOf(Crypt, {3, 4}));
  EXPECT_EQ(Plans().KeyOf(nullptr), StageKey());
}
}  // namespace
