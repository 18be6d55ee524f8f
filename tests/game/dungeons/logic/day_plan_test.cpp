#include "game/dungeons/logic/dungeon_seeds.hpp"
#include "game/dungeons/logic/layout/block_catalog.hpp"
#include "game/dungeons/logic/plan/day_plan_builder.hpp"
#include "game/dungeons/logic/plan/day_plan_json.hpp"
#include "game/dungeons/logic/plan/objective_slots.hpp"
#include "tests/game/dungeons/logic/random_catalog.hpp"
#include "tests/support/temp_folder.hpp"

#include <fstream>
#include <future>

#include <gmock/gmock.h>

using testing::EndsWith;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {
const std::filesystem::path Golden = "tests/game/dungeons/logic/day_plan";

std::string TextOf(const std::filesystem::path& file) {
  std::ifstream stream(file);
  return {std::istreambuf_iterator(stream), {}};
}

std::string LayoutsOf(const DayPlan& plan) {
  std::string text;
  for (const FloorPlan& floor : plan.Floors)
    for (const StagePlan& stage : floor.Stages)
      text +=
          fmt::format("{} {} {}\n", stage.Key.ToString(), stage.StageSeed, stage.Layout() ? stage.Layout()->Hash : 0);
  return text;
}
}  // namespace

// day_plan/first_draws.md explains how the plan comes about.
TEST(DayPlan, IsTheSameForEver) {
  testing::internal::CaptureStdout();
  int status = RunDungeonPlan(Golden / "arguments.json");
  std::string plan = testing::internal::GetCapturedStdout();
  EXPECT_EQ(status, 0);
  EXPECT_TRUE(plan == TextOf(Golden / "plan.json"))
      << "compare with ./run --dungeon-plan " << Golden / "arguments.json";
}

TEST(DayPlan, SkipsANullAmongTheSpecialRooms) {
  std::string arguments = TextOf(Golden / "arguments.json");
  const size_t list = arguments.find('[', arguments.find("\"SpecialRooms\""));
  ASSERT_NE(list, arguments.npos);
  const TempFolder folder;
  std::ofstream(folder / "arguments.json") << arguments.insert(list + 1, "null, ");
  testing::internal::CaptureStdout();
  RunDungeonPlan(folder / "arguments.json");
  EXPECT_TRUE(testing::internal::GetCapturedStdout() == TextOf(Golden / "plan.json"));
}

TEST(DayPlan, RefusesBadArgumentsWithASentence) {
  auto file = std::filesystem::path(testing::TempDir()) / "bad_day_plan.json";
  for (auto [text, complaint] : {
           std::pair{"{", ""},
           {"[]", "the file should be an object"},
           {R"({"Date": "2025-02-29"})", "Date should be a date like 2025-03-05"},
           {R"({"Catalog": [{}, {"Role": "Kitchen"}]})", "Catalog[1].Role has no value called \"Kitchen\""},
           {R"({"Stages": [{"Stage": {"Floor": 4294967297}}]})",
            "Stages[0].Stage.Floor should be a whole number of 32 bits"},
           {R"({"Prediction": {"ChallengeBudgetSeconds": {"Keys": "long"}}})",
            "Prediction.ChallengeBudgetSeconds.Keys should be a whole number"},
       }) {
    std::ofstream(file) << text;
    testing::internal::CaptureStderr();
    EXPECT_NE(RunDungeonPlan(file), 0);
    EXPECT_THAT(testing::internal::GetCapturedStderr(),
                AllOf(HasSubstr(complaint), EndsWith(".\n"), Not(EndsWith("..\n"))));
  }
  std::filesystem::remove(file);
  testing::internal::CaptureStderr();
  EXPECT_NE(RunDungeonPlan(file), 0);
  EXPECT_THAT(testing::internal::GetCapturedStderr(), EndsWith("bad_day_plan.json: Error reading the file.\n"));
}

TEST(DayPlan, FollowsThePlayerFromStageToStage) {
  RandomDungeon dungeon(1);
  DungeonDate date{2025, 3, 3};
  DayPlan plan = DayPlanBuilder::Build(dungeon.Guid, date, dungeon.Stages, dungeon.Catalog, {});
  ASSERT_EQ(plan.Floors.size(), 8u);

  const StagePlan* before = nullptr;
  int hoists = 0;
  for (const FloorPlan& floor : plan.Floors)
    for (const StagePlan& stage : floor.Stages) {
      SCOPED_TRACE(stage.Key.ToString());
      EXPECT_EQ(&stage, plan.TryGet(stage.Key));
      EXPECT_EQ(stage.StageSeed, DungeonSeeds::Stage(floor.FloorSeed, stage.Key.Stage));
      const Layout* layoutBefore = before ? before->Layout() : nullptr;
      EXPECT_EQ(stage.PreviousRooms.has_value(), layoutBefore && before->Key.Floor == floor.Floor);
      EXPECT_EQ(stage.Arrival, StagePassages::ArrivalAfter(layoutBefore));
      hoists += stage.Arrival == StagePassage::Hoist;
      ASSERT_TRUE(stage.Layout());
      EXPECT_EQ(stage.Prediction.Layout.get(), stage.Layout());
      EXPECT_EQ(stage.Layout()->Blocks[0].Block->Passage, stage.Arrival);
      before = &stage;
    }
  EXPECT_GT(hoists, 0);
  EXPECT_EQ(plan.TryGet({1, 4}), nullptr);
  EXPECT_EQ(plan.GetFloor(9), nullptr);

  std::ranges::reverse(dungeon.Stages);
  EXPECT_EQ(LayoutsOf(DayPlanBuilder::Build(dungeon.Guid, date, dungeon.Stages, dungeon.Catalog, {})), LayoutsOf(plan));
  EXPECT_NE(LayoutsOf(DayPlanBuilder::Build(dungeon.Guid, date.AddDays(7), dungeon.Stages, dungeon.Catalog, {})),
            LayoutsOf(plan));
  EXPECT_THAT(DayPlanBuilder::Build(dungeon.Guid, date, {}, dungeon.Catalog, {}).Floors, IsEmpty());
}

TEST(DayPlan, IsTheSameOnEveryThread) {
  RandomDungeon dungeon(2);
  auto build = [&] {
    return LayoutsOf(DayPlanBuilder::Build(dungeon.Guid, {2025, 3, 3}, dungeon.Stages, dungeon.Catalog, {}));
  };
  std::vector<std::future<std::string>> plans;
  for (int i = 0; i < 4; ++i) plans.push_back(std::async(std::launch::async, build));
  std::string here = build();
  for (auto& plan : plans) EXPECT_EQ(plan.get(), here);
}

TEST(DayPlan, GoesOnAfterAStageThatCannotBeBuilt) {
  RandomDungeon dungeon(1);
  dungeon.Stages[1].ExitBlocks.clear();
  DayPlan plan = DayPlanBuilder::Build(dungeon.Guid, {2025, 3, 3}, dungeon.Stages, dungeon.Catalog, {});
  const StagePlan& failed = *plan.TryGet({1, 2});
  EXPECT_EQ(failed.Generation.Failure, LayoutFailure::NoExitBlockFits);
  EXPECT_EQ(failed.Facts().Stage, failed.Key);
  EXPECT_EQ(failed.Facts().Blocks, 0);
  const StagePlan& next = *plan.TryGet({1, 3});
  EXPECT_EQ(next.PreviousRooms, std::nullopt);
  EXPECT_EQ(next.Arrival, StagePassage::Door);
  EXPECT_TRUE(next.Layout());
}

TEST(DayPlan, KeepsRelicsOutOfTheRoomsOfKeys) {
  int fewer = 0;
  for (uint64_t seed = 1; seed <= 4; ++seed) {
    RandomDungeon dungeon(seed);
    DayPlan plan = DayPlanBuilder::Build(dungeon.Guid, {2025, 3, 3}, dungeon.Stages, dungeon.Catalog, {});
    for (const FloorPlan& floor : plan.Floors)
      for (const StagePlan& stage : floor.Stages) {
        if (!stage.Layout()) continue;
        int all = ObjectiveSlotPlacement::PickupBlocks(*stage.Layout());
        EXPECT_LE(stage.Facts().PickupBlocks, all);
        EXPECT_GE(stage.Facts().PickupBlocks, all - int(stage.Keys.size() + stage.Fragments.size()));
        fewer += stage.Facts().PickupBlocks < all;
      }
  }
  EXPECT_GT(fewer, 0);
}
