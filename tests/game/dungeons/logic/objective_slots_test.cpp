/*
 * Checks how objective slots are counted, drawn and placed in a stage plan, and how finds and
 * pickups are kept from counting twice. The fixture builds one layout, which its plan shares. The
 * tests first count its slots, then let Apply fill the plan from whole objectives, then compare
 * single draws for a fixed seed. The last two tests need no stage and step through AttemptFinds
 * and PickupGate call by call.
 */
#include "game/dungeons/logic/plan/attempt_finds.hpp"
#include "game/dungeons/logic/plan/objective_slot_placement.hpp"
#include "game/dungeons/logic/run/pickup_gate.hpp"
#include "tests/game/dungeons/logic/hand_made_stage.hpp"

#include <gmock/gmock.h>

using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {
// A start, two rooms, an exit, a secret room, a cap, a block without a scene. Each has two intact slots of each kind,
// but objectives use none outside the start and the two rooms.
struct ObjectiveSlots : testing::Test {
  HandMadeStage Stage;
  StagePlan Plan{.StageSeed = 7};

  ObjectiveSlots() {
    Stage.Add(BlockRole::Start);
    Stage.Add(BlockRole::WalkThrough, 0);
    Stage.Add(BlockRole::DeadEnd, 1, false);
    Stage.Add(BlockRole::Exit, 1);
    Stage.Add(BlockRole::Secret, 1, false);
    Stage.Add(BlockRole::DeadEnd, 1, false).IsCap = true;
    Stage.Add(BlockRole::DeadEnd, 1, false).HasBlockScene = false;
    // Of these four slots only "one" and "two" can be used: the chain of "gone" drops it, and the
    // third has no Guid. Three usable blocks with two slots each give the 6 expected below.
    for (BlockMetadata& block : Stage.Templates)
      for (auto* slots : {&block.PickupSlots, &block.ShrineSlots, &block.InscriptionSlots})
        *slots = {{.Guid = "one"}, {.Guid = "gone", .KeepChain = Goes}, {.Guid = ""}, {.Guid = "two"}};
    Plan.Generation.Layout = Stage.Layout;
  }

  static std::vector<int> BlocksOf(const std::vector<KeySpot>& spots) {
    std::vector<int> blocks;
    for (const KeySpot& spot : spots) blocks.push_back(spot.BlockIndex);
    return blocks;
  }
};
}  // namespace

TEST_F(ObjectiveSlots, AreCountedWhereTheyCanBeUsed) {
  const Layout& layout = *Stage.Layout;
  // A relic can't lie in the start or in a block with a key, so two blocks are left, and one when
  // block 1 holds a key.
  EXPECT_EQ(ObjectiveSlotPlacement::PickupBlocks(layout), 2);
  EXPECT_EQ(ObjectiveSlotPlacement::PickupBlocks(layout, std::array{KeySpot{.BlockIndex = 1}}), 1);
  EXPECT_EQ(ObjectiveSlotPlacement::ShrineSlots(layout), 6);
  EXPECT_EQ(ObjectiveSlotPlacement::InscriptionSlots(layout), 6);
}

TEST_F(ObjectiveSlots, HoldWhatTheObjectivesAskFor) {
  Plan.Keys = {{.BlockIndex = 1}};
  StageObjectives objectives{.Clear = {.Id = "a", .Kind = ObjectiveKind::Relics, .Target = 3},
                             .Exploration = {.Id = "b", .Kind = ObjectiveKind::Obelisks, .Target = 100},
                             .Trial = {.Id = "c", .Kind = ObjectiveKind::Inscriptions, .Target = 4}};
  // The 3 is the number of lore lines to choose from. A target above what fits isn't an error: 100
  // obelisks become the 6 there is room for.
  ObjectiveSlotPlacement::Apply(Plan, &objectives, 3);
  EXPECT_THAT(BlocksOf(Plan.Relics), UnorderedElementsAre(2)) << "one to a block, and none with a key";
  EXPECT_THAT(BlocksOf(Plan.Shrines), UnorderedElementsAre(0, 0, 1, 1, 2, 2));
  EXPECT_EQ(Plan.Inscriptions.size(), 4u);
  ASSERT_EQ(Plan.LoreLines.size(), 4u);
  EXPECT_THAT(std::vector(Plan.LoreLines.begin(), Plan.LoreLines.begin() + 3), UnorderedElementsAre(0, 1, 2));
  // Four inscriptions share three lines, so the fourth starts over with the first one's line.
  // Without lines each gets 0.
  EXPECT_EQ(Plan.LoreLines[3], Plan.LoreLines[0]);
  EXPECT_THAT(ObjectiveSlotPlacement::LoreLines(Plan.Inscriptions, 7, 0), testing::ElementsAre(0, 0, 0, 0));

  // A target of 0 or an empty Id asks for nothing. Apply replaces what an earlier call placed, so
  // the old shrines and inscriptions go.
  objectives.Exploration.Target = 0;
  objectives.Trial.Id.clear();
  ObjectiveSlotPlacement::Apply(Plan, &objectives, 3);
  EXPECT_FALSE(Plan.Relics.empty());
  EXPECT_THAT(Plan.Shrines, IsEmpty());
  EXPECT_THAT(Plan.Inscriptions, IsEmpty());
  EXPECT_THAT(Plan.LoreLines, IsEmpty());
  ObjectiveSlotPlacement::Apply(Plan, nullptr, 3);
  EXPECT_THAT(Plan.Relics, IsEmpty());
}

TEST_F(ObjectiveSlots, AreDrawnFromTheStageSeed) {  // the draws were worked out independently of the game
  auto spotsOf = [](const std::vector<KeySpot>& spots) {
    std::string text;
    for (const KeySpot& spot : spots) text += std::to_string(spot.BlockIndex) + spot.SpotKey + ' ';
    return text;
  };
  EXPECT_EQ(spotsOf(ObjectiveSlotPlacement::Relics(*Stage.Layout, {}, 5, 9)), "2one 1two ");
  EXPECT_EQ(spotsOf(ObjectiveSlotPlacement::Shrines(*Stage.Layout, 3, 9)), "1one 1two 0two ");
  EXPECT_EQ(spotsOf(ObjectiveSlotPlacement::Inscriptions(*Stage.Layout, 3, 9)), "1one 2one 1two ");
  EXPECT_THAT(ObjectiveSlotPlacement::LoreLines(std::vector<KeySpot>(5), 9, 8), testing::ElementsAre(7, 4, 6, 5, 3));
}

TEST(AttemptFinds, CountOnceInAnAttempt) {
  AttemptFinds finds;
  EXPECT_FALSE(finds.IsAttempt(0));
  finds.Begin(12.5);
  EXPECT_TRUE(finds.TakeRelic("a"));
  EXPECT_FALSE(finds.TakeRelic("a"));
  EXPECT_TRUE(finds.Light("a"));
  EXPECT_TRUE(finds.Read("a"));
  // Beginning again with the same time continues the attempt and keeps its finds, while another
  // time clears them.
  finds.Begin(12.5);
  EXPECT_EQ(finds.Relics() + finds.ShrinesLit() + finds.InscriptionsRead(), 3);
  finds.Begin(13);
  EXPECT_FALSE(finds.HasRelic("a") || finds.IsLit("a") || finds.IsRead("a"));
  finds.End();
  EXPECT_FALSE(finds.IsAttempt(13));
}

TEST(PickupGate, OpensOnce) {
  PickupGate gate;
  // Nothing can be taken before Bind, and this failed try doesn't use up the gate.
  EXPECT_FALSE(gate.TryTake());
  gate.Bind();
  EXPECT_TRUE(gate.CanInteract());
  EXPECT_TRUE(gate.TryTake());
  EXPECT_FALSE(gate.TryTake());
  EXPECT_TRUE(gate.IsTaken());
}
