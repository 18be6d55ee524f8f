// What a run knows of itself: its events, where its rooms stand, and whether its end trial was passed before.
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_meta.hpp"
#include "game/dungeons/launcher/dungeon_exit_door.hpp"
#include "game/dungeons/logic/run/objective_run_context.hpp"
#include "game/dungeons/meta/dungeon_plans.hpp"
#include "game/dungeons/run/dungeon_end_trial.hpp"
#include "game/dungeons/run/dungeon_run_layout.hpp"
#include "game/dungeons/run/i_dungeon_end_trial.hpp"
#include "tests/game/dungeons/placed_block.hpp"

namespace {
using DungeonRunTest = DungeonTest;

struct EndTrialPart : Component, IDungeonEndTrial {
  bool IsSolved = false;
  void StartSolved() override { IsSolved = true; }
};

TEST_F(DungeonRunTest, EndsOnceAndIsMeasuredToItsEnd) {
  std::vector<std::string> heard;
  DungeonHooks::StageCleared.Add([](Ref<DungeonLevelStageSettings>) { throw std::runtime_error("a listener fails"); });
  DungeonHooks::RunEnded.Add(Dungeon.Get(), [&](Ref<DungeonLevelStageSettings>, RunEndReason reason) {
    heard.push_back(fmt::format("{} after {:.0f} s", int(reason), DungeonHooks::RunElapsedSeconds()));
  });
  Step(3);
  DungeonHooks::RaiseStageCleared(Stage);
  EXPECT_EQ(TakeErrors().size(), 1u);
  EndRun(RunEndReason::Failed);
  EndRun(RunEndReason::Completed);
  DungeonHooks::RaiseStageCleared(Stage);
  EXPECT_EQ(heard, std::vector<std::string>{"1 after 3 s"});
  EXPECT_FALSE(DungeonHooks::IsRunActive());
  EXPECT_EQ(DungeonHooks::RunElapsedSeconds(), 0);

  Facade::GameMode = nullptr;
  StartRun();
  EXPECT_FALSE(DungeonHooks::IsRunActive()) << "there are no runs in the world";
}

// The run may end in the two seconds in which the gates open, and another run may begin.
TEST_F(DungeonRunTest, GatesLeadNowhereOnceTheirRunHasEnded) {
  const Task<> passing = DungeonExitDoor::LoadNextLevel();
  Step(1);
  EndRun(RunEndReason::Failed);
  StartRun();
  Finish(passing);
  EXPECT_TRUE(DungeonHooks::IsRunActive()) << "the next stage was cleared instead";
}

TEST_F(DungeonRunTest, KnowsTheRoomOfAPlaceAndItsRole) {
  DungeonBlock &nave = PlaceRoom("Crypt-Nave", {}), &cell = PlaceRoom("Crypt-Niche", {40, -3, 0});
  cell.IsCap = true;
  cell.Object().Name = "Crypt-Niche (2)";
  nave.ChildBlocks.push_back(&cell);
  DungeonRunLayout layout;
  EXPECT_FALSE(layout.FindBlockAt({}));
  layout.Capture(Stage);

  ASSERT_EQ(layout.Count(), 2);
  EXPECT_EQ(layout.Key, (StageKey{1, 1}));
  const float floor = layout.LowestY;
  EXPECT_EQ(layout.FindBlockAt({40, floor - 0.5f, 0}), Ref<DungeonBlock>(&cell));
  EXPECT_FALSE(layout.FindBlockAt({40, floor - 1.5f, 0}));
  EXPECT_EQ(layout.RoleOf(&nave), BlockRole::WalkThrough);
  EXPECT_EQ(layout.RoleOf(&cell), BlockRole::DeadEnd);
  const std::vector<Ref<DungeonBlock>> templates{Load<Template>("Crypt-Niche")->Get<DungeonBlock>()};
  EXPECT_TRUE(DungeonRunLayout::MatchesAny(cell, templates));
  EXPECT_FALSE(DungeonRunLayout::MatchesAny(nave, templates));

  ObjectiveRunContext context;
  layout.FillContext(context);
  EXPECT_EQ(*context.CountedBlockGuids, ObjectiveRunContext::Guids{nave.Guid}) << "a cap is no room";
}

TEST_F(DungeonRunTest, TheEndTrialIsSolvedInItsRoomAlone) {
  DungeonBlock &end = PlaceBlock(), &other = PlaceBlock("b10c0000-0000-4000-8000-000000000002");
  auto plan = std::make_shared<StagePlan>();
  auto layout = std::make_shared<Layout>();
  layout->Blocks = {{.Index = 0, .Guid = end.Guid}};
  layout->EndIndex = 0;
  plan->Generation.Layout = layout;
  DungeonPlans::Instance->SetCurrent(plan, {});

  SceneObject& room = Create("room");
  auto& part = Scenes::Active().Create("part", &room.Tf(), false).Add<EndTrialPart>();
  DungeonEndTrial::Begin(Stage);
  DungeonEndTrial::Apply(room, &end);
  EXPECT_FALSE(part.IsSolved) << "he comes for the first time";

  DungeonServices::Meta->For(Dungeon)->MarkCompleted({1, 1});
  DungeonEndTrial::Begin(Stage);
  DungeonEndTrial::Apply(room, &other);
  EXPECT_FALSE(part.IsSolved) << "another room";
  DungeonEndTrial::Apply(room, &end);
  EXPECT_TRUE(part.IsSolved);
}
}  // namespace
