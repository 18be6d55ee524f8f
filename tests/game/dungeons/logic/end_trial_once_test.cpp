/*
 * Checks what changes once a stage's end block no longer has to be beaten: which stages count as
 * done, which keys and fragments a plan still asks for, and how far an objective's target drops.
 * The second test builds one stage, predicts it once and then reuses that prediction under
 * changing conditions, so the order of its lines matters.
 */
#include "game/dungeons/logic/plan/end_trial_once.hpp"
#include "game/dungeons/logic/plan/stage_predictor.hpp"
#include "tests/game/dungeons/logic/hand_made_stage.hpp"
#include "tests/game/dungeons/logic/memory_progress.hpp"

#include <gmock/gmock.h>

using testing::IsEmpty;
using testing::SizeIs;

TEST(EndTrialOnce, IsDoneWithTheStage) {
  auto store = std::make_shared<MemoryProgress>();
  DungeonProgress progress(store, std::make_shared<BountyTable>());
  store->Completed = {{1, 1}, {9, 1}, {1, 4}};
  EXPECT_TRUE(EndTrialOnce::IsDone(&progress, {1, 1}));
  // Being in the store isn't enough: {9, 1} and {1, 4} are listed as completed and still don't
  // count as done.
  for (StageKey stage : {StageKey{1, 2}, {9, 1}, {1, 4}}) EXPECT_FALSE(EndTrialOnce::IsDone(&progress, stage));
  EXPECT_FALSE(EndTrialOnce::IsDone(nullptr, {1, 1}));

  StagePlan plan{.Keys = {{}}, .Fragments = {{}, {}}};
  EXPECT_THAT(EndTrialOnce::Keys(&plan, false), SizeIs(1));
  EXPECT_THAT(EndTrialOnce::Fragments(&plan, false), SizeIs(2));
  EXPECT_THAT(EndTrialOnce::Keys(&plan, true), IsEmpty());
  EXPECT_THAT(EndTrialOnce::Fragments(nullptr, false), IsEmpty());
}

TEST(EndTrialOnce, LowersTargetsToWhatTheRestOfTheStageHas) {
  HandMadeStage stage;
  stage.Add(BlockRole::Start);
  stage.Add(BlockRole::WalkThrough, 0).Spawners.resize(3);
  // This reference stays valid while more blocks are added, because growing a deque at its end
  // doesn't move its elements.
  BlockMetadata& near = stage.Add(BlockRole::WalkThrough, 1);
  near.Traps = {{.Guid = "a", .Element = DungeonElement::Fire, .HitsEnemies = true},
                {.Guid = "b", .Element = DungeonElement::Fire, .HitsEnemies = true},
                {.Guid = "c", .Element = DungeonElement::Cold, .Repeatable = true}};
  BlockMetadata& last = stage.Add(BlockRole::WalkThrough, 2);
  last.Traps = {{.Guid = "d", .HitsEnemies = true}};
  BlockMetadata& end = stage.Add(BlockRole::End, 3);
  end.Spawners.resize(5);
  end.Traps = {{.Guid = "e", .Element = DungeonElement::Fire, .Repeatable = true, .HitsEnemies = true}};
  // Slots are numbered across blocks, so that no two share a GUID: the second block has 1 to 3 and
  // the end block 4 to 8.
  int slot = 0;
  for (BlockMetadata& block : stage.Templates)
    for (SpawnerSlotMeta& spawner : block.Spawners) spawner.Guid = std::to_string(++slot);

  PredictedStage predicted = StagePredictor::Predict(stage.Layout, {});
  EXPECT_EQ(predicted.Facts.TrapDevicesNearEnemies, 4);
  EXPECT_THAT(EndTrialOnce::SkippedSlots(predicted), SizeIs(5));

  using enum ObjectiveKind;
  // The lambda below captures this flag and the prediction by reference, so later changes to
  // either affect its next call.
  bool isDone = true;
  auto reachable = [&](ObjectiveKind kind, int target, DungeonElement element = DungeonElement::None) {
    PickedObjective pick{.Id = "a", .Kind = kind, .Target = target, .Element = element};
    return EndTrialOnce::Reachable(pick, predicted, isDone).Target;
  };
  for (ObjectiveKind kind : {KillStreak, BlockKills, SlayAll, Kills, Multikill}) EXPECT_EQ(reachable(kind, 6), 3);
  EXPECT_EQ(reachable(Kills, 2), 2);
  // Devices a and b remain. Device e lies in the skipped end block, and d's only neighbours are
  // that block and one without spawners.
  EXPECT_EQ(reachable(TrapKills, 6), 2);
  EXPECT_EQ(reachable(ElementKills, 6, DungeonElement::Fire), 2);
  // Device c is repeatable, so it sets no limit, whereas Air has no device at all and drops to 0.
  EXPECT_EQ(reachable(ElementKills, 6, DungeonElement::Cold), 6);
  EXPECT_EQ(reachable(ElementKills, 6, DungeonElement::Air), 0);
  EXPECT_EQ(reachable(ElementKills, 6), 6);
  EXPECT_EQ(reachable(Relics, 6), 6);

  isDone = false;
  EXPECT_EQ(reachable(Kills, 10), 8);
  predicted.LeaveEmpty(4, predicted.Blocks[4].ActiveSlotGuids.front());
  for (ObjectiveKind kind : {KillStreak, BlockKills, SlayAll, Kills}) EXPECT_EQ(reachable(kind, 10), 7);
  // A multikill is bounded by the fullest block, not by the sum: the end block has 4 enemies left,
  // the other one 3.
  EXPECT_EQ(reachable(Multikill, 10), 4);
  EXPECT_EQ(reachable(TrapKills, 6), 6);
  isDone = true;

  EXPECT_TRUE(EndTrialOnce::IsEndBlock(stage.Layout.get(), stage[4].Guid));
  EXPECT_FALSE(EndTrialOnce::IsEndBlock(stage.Layout.get(), stage[3].Guid));
  // An empty GUID must not match, even though the end block's own GUID is now empty too.
  stage[4].Guid = {};
  EXPECT_FALSE(EndTrialOnce::IsEndBlock(stage.Layout.get(), {}));

  // Without an end block nothing is skipped, so the target stays at 20 although the flag is set.
  stage.Layout->EndIndex = -1;
  EXPECT_EQ(reachable(Kills, 20), 20);
  EXPECT_THAT(EndTrialOnce::SkippedSlots(predicted), IsEmpty());
}
