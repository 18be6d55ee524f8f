#include "game/dungeons/logic/dungeon_seeds.hpp"
#include "game/dungeons/logic/layout/block_catalog.hpp"
#include "game/dungeons/logic/plan/day_plan_builder.hpp"
#include "game/dungeons/logic/plan/objective_slots.hpp"
#include "tests/game/dungeons/logic/random_catalog.hpp"
#include "tests/support/temp_folder.hpp"

#include <fstream>
#include <future>

#include <gmock/gmock.h>

using testing::EndsWith;
using testing::IsEmpty;
using testing::StartsWith;

namespace {
const std::filesystem::path Golden = "tests/game/dungeons/logic/day_plan";

std::string TextOf(const std::filesystem::path& file) {
  std::ifstream stream(file);
  return {std::istreambuf_iterator(stream), {}};
}

struct Printed {
  std::string Text;
  int Status;
};

// What the program dungeon_plan prints for the file, and a status that is 0 if it succeeds. The program is built beside
// the tests.
Printed PlanOf(const std::filesystem::path& file) {
  const auto program = std::filesystem::read_symlink("/proc/self/exe").replace_filename("dungeon_plan");
  FILE* output = popen(fmt::format("'{}' '{}' 2>&1", program.string(), file.string()).c_str(), "r");
  std::string text;
  for (int c = fgetc(output); c != EOF; c = fgetc(output)) text += char(c);
  return {std::move(text), pclose(output)};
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
  const Printed plan = PlanOf(Golden / "arguments.json");
  EXPECT_EQ(plan.Status, 0);
  EXPECT_TRUE(plan.Text == TextOf(Golden / "plan.json")) << "compare with what dungeon_plan prints";
}

TEST(DayPlan, SkipsANullAmongTheSpecialRooms) {
  std::string arguments = TextOf(Golden / "arguments.json");
  const size_t list = arguments.find('[', arguments.find("\"SpecialRooms\""));
  ASSERT_NE(list, arguments.npos);
  const TempFolder folder;
  std::ofstream(folder / "arguments.json") << arguments.insert(list + 1, "null, ");
  EXPECT_TRUE(PlanOf(folder / "arguments.json").Text == TextOf(Golden / "plan.json"));
}

TEST(DayPlan, RefusesBadArgumentsWithASentence) {
  const TempFolder folder;
  const auto file = folder / "arguments.json";
  for (auto [text, complaint] : {
           std::pair{"{", ": ends too early\n"},
           {"[]", " should be an object\n"},
           {R"({"Date": "2025-02-29"})", ": Date should be a date "},
           {R"({"Catalog": [{}, {"Role": "Kitchen"}]})", ": Catalog[1].Role has no value \"Kitchen\""},
           {R"({"Catalog": [{"Connectors": [{"Position": 5}]}]})",
            ": Catalog[0].Connectors[0].Position should be an object\n"},
           {R"({"Stages": [{"Stage": {"Floor": 4294967297}}]})", ": Stages[0].Stage.Floor should be a whole number"},
           {R"({"Prediction": {"ChallengeBudgetSeconds": {"Keys": "long"}}})",
            ": Prediction.ChallengeBudgetSeconds.Keys should be a whole number"},
       }) {
    std::ofstream(file) << text;
    const Printed answer = PlanOf(file);
    EXPECT_NE(answer.Status, 0);
    EXPECT_THAT(answer.Text, StartsWith(file.string() + complaint));
  }
  const Printed missing = PlanOf(folder / "missing.json");
  EXPECT_NE(missing.Status, 0);
  EXPECT_THAT(missing.Text, EndsWith("missing.json: isn't there\n"));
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
