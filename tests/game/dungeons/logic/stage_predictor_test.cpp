/*
 * Builds small stages by hand and compares the predictor's facts and the par time with sums worked
 * out from them. Blocks form a tree: Add gets the index of the parent, and a last argument of
 * false takes the block off the main path. Chances of 0 and 1 and the fixed fates Goes and Stays
 * leave nothing to luck, except in the harpy test. Metadata is filled through the references that
 * Add returns, before Predict or Compute reads it.
 */
#include "game/dungeons/logic/plan/stage_predictor.hpp"
#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "tests/game/dungeons/logic/hand_made_stage.hpp"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(StagePredictor, CountsWhatTheStageWillHold) {
  HandMadeStage stage;
  // This trap can hit enemies but stands two blocks from the hall with the spawners, so it isn't
  // near them; the spikes are one block away.
  stage.Add(BlockRole::Start).Traps = {{.Guid = "far", .HitsEnemies = true, .PlateCount = 2}};
  stage.Add(BlockRole::WalkThrough, 0).Traps = {
      {.Guid = "near", .Kind = TrapKind::SpearSpikes, .HitsEnemies = true, .PlateCount = 1},
      {.Guid = "gone", .KeepChain = Goes, .HitsEnemies = true, .PlateCount = 1},
      {.Guid = "off", .RandomizerGuid = "r", .RandomizerProbability = 0, .HitsEnemies = true},
      {.Guid = "mild", .Element = DungeonElement::Cold, .Damages = false}};
  BlockMetadata& hall = stage.Add(BlockRole::WalkThrough, 1);
  hall.Spawners = {{.Guid = "a"}, {.Guid = "b", .KeepChain = Stays}, {.Guid = "c", .KeepChain = Goes}};
  hall.RandomPrefabs = {
      {.Guid = "coffin",
       .Options =
           {{.IsLootChest = true, .TrapProbability = 1, .ExplosionElements = {DungeonElement::Fire}, .Urns = 2}}},
      {.Guid = "safe", .Options = {{.IsLootChest = true, .ExplosionElements = {DungeonElement::Fire}}}},
      {.Guid = "never", .Probability = 0, .Options = {{.IsLootChest = true, .Urns = 5}}},
      {.Guid = "empty"}};
  hall.Chests = {{.Guid = "wood", .Kind = ChestKind::Guarded, .WoodenChance = 1},
                 {.Guid = "none", .Kind = ChestKind::Guarded},
                 {.Guid = "coffin 2"}};
  hall.Destructibles = {{}, {.KeepChain = Goes}, {.Kind = DestructibleKind::Crate}};
  BlockMetadata& end = stage.Add(BlockRole::End, 2);
  end.EndChallenge = "Siege";
  end.Traps = {{.Guid = "end", .Element = DungeonElement::Fire, .Repeatable = true, .PlateCount = 4}};
  stage.Add(BlockRole::Exit, 3);
  BlockMetadata& side = stage.Add(BlockRole::DeadEnd, 2, false);
  side.Traps = {{.Guid = "side", .Element = DungeonElement::Air, .PlateCount = 8},
                {.Guid = "part of the end", .PlateCount = 16, .IsEndChallenge = true}};
  stage.Add(BlockRole::Vault, 2, false);
  stage.Add(BlockRole::Secret, 2, false).Chests = {{.Guid = "hidden"}};
  stage.Add(BlockRole::DeadEnd, 2, false).IsCap = true;
  BlockMetadata& closed = stage.Add(BlockRole::WalkThrough, 2, false);
  closed.HasBlockScene = false;
  closed.Spawners = {{.Guid = "x"}};

  PredictedStage predicted = StagePredictor::Predict(stage.Layout, {});
  const StageFacts& facts = predicted.Facts;
  EXPECT_EQ(facts.Stage, (StageKey{1, 1}));
  EXPECT_EQ(facts.EndChallenge, "Siege");
  EXPECT_EQ(facts.ExitBlockGuid, stage[4].Guid);
  EXPECT_EQ(facts.Blocks, 7);
  EXPECT_EQ(facts.DeadEnds, 2);
  EXPECT_EQ(facts.Vault, 1);
  EXPECT_EQ(facts.SecretRoom, 1);
  EXPECT_EQ(facts.Slots, 2);
  EXPECT_EQ(facts.MaxSlotsInOneBlock, 2);
  // All 4 are in the hall, whose own list has four guids; the chest of the secret room isn't
  // counted.
  EXPECT_EQ(facts.LootChests, 4);
  EXPECT_EQ(facts.TrappedCoffins, 1);
  // 2 from the coffin and 1 from the plain destructible; the one that goes and the crate add none.
  EXPECT_EQ(facts.Urns, 3);
  EXPECT_EQ(facts.TrapDevicesNearEnemies, 2) << "the spikes and the coffin";
  // Distinct powers of two show which traps are in the sum: far 2, near 1 and side 8. The 4 in the
  // end block and the 16 of its challenge stay out.
  EXPECT_EQ(facts.TrapPlates, 11);
  EXPECT_EQ(facts.TrapPlatesOnPath, 3);
  EXPECT_EQ(facts.DamagingTrapsOnPath, 2);
  EXPECT_THAT(facts.OneShotElementSources, ElementsAre(0, 1, 0, 0, 1, 0, 0, 0));
  // The one repeatable trap is in the end block, so it counts as a source of fire although its
  // plates don't count above.
  EXPECT_THAT(facts.RepeatableElementSources, ElementsAre(0, 1, 0, 0, 0, 0, 0, 0));
  EXPECT_EQ(facts.Get(StageFact::TrapPlates), 11);
  EXPECT_EQ(facts.Get(StageFact::None), 0);

  const PredictedBlock& block = predicted.Blocks[2];
  EXPECT_THAT(block.ActiveSlotGuids,
              ElementsAre(BlockGuids::Scoped(stage[2].Guid, "a"), BlockGuids::Scoped(stage[2].Guid, "b")));
  EXPECT_EQ(block.LootChestGuids.size(), 4u);
  ASSERT_EQ(block.Coffins.size(), 2u);
  EXPECT_EQ(block.Coffins[0].ChestGuid, BlockGuids::Scoped(stage[2].Guid, "coffin"));
  EXPECT_EQ(block.Coffins[0].Element, DungeonElement::Fire);
  EXPECT_FALSE(block.Coffins[1].Trapped);
  // near and mild are left; gone is removed by its chain and off by its probability of 0.
  EXPECT_EQ(predicted.Blocks[1].ActiveTrapDevices, 2);
  EXPECT_EQ(predicted.Blocks[1].ActiveSpears, 1);
  EXPECT_EQ(predicted.SlotSet.size(), 2u);

  PredictedStage nothing = StagePredictor::Predict(nullptr, {});
  EXPECT_TRUE(nothing.Blocks.empty());
  EXPECT_EQ(nothing.Facts.ParSeconds, 0);
}

TEST(StagePredictor, PutsEitherAHarpyPlateOrATrapInASpot) {
  // Both traps share the guid, the randomizer and the chance, so they get the same roll and read
  // it in opposite ways. A roll that depended on the kind could activate both or neither.
  TrapMeta harpy{.Guid = "h", .Kind = TrapKind::HarpyPlate, .RandomizerGuid = "r", .HarpyChance = 0.5}, spikes = harpy;
  spikes.Kind = TrapKind::SpearSpikes;
  int harpies = 0;
  for (int i = 0; i < 100; ++i) {
    Guid block = Guid::FromText(std::to_string(i));
    EXPECT_NE(StagePredictor::IsTrapActive(block, harpy), StagePredictor::IsTrapActive(block, spikes));
    harpies += StagePredictor::IsTrapActive(block, harpy);
  }
  // The block guids come from fixed texts, so the count is the same in each run.
  EXPECT_THAT(harpies, testing::AllOf(testing::Gt(30), testing::Lt(70)));
}

TEST(ParTime, AddsTheWayTheFightsAndTheEndChallenge) {
  HandMadeStage stage;
  stage.Add(BlockRole::Start).Spawners = {{}};
  for (int room : {1, 2}) {
    BlockMetadata& block = stage.Add(BlockRole::WalkThrough, room - 1);
    block.Connectors.resize(2);
    // A two by two table, read at entry * 2 + exit. From connector 0 to 1 it is 12 m in the first
    // room and 18 m in the second; 99 is the way back and must not be used.
    block.ConnectorDistances = {0, 6 + 6.f * float(room), 99, 0};
    block.Spawners = {{}, {.KeepChain = Goes}};
    stage[room].EntryConnector = 0;
  }
  BlockMetadata& end = stage.Add(BlockRole::End, 2);
  end.Spawners = {{}};
  end.EndChallenge = "Keys";
  end.ChallengeBudgetSeconds = 40;
  stage.Add(BlockRole::Exit, 3).Spawners = {{}};
  for (int child : {2, 3, 4}) stage[child].ParentConnector = 1;

  PredictionSettings settings{.ChallengeBudgetSeconds = {{"Keys", 150}}};
  EXPECT_EQ(ParTime::Compute(*stage.Layout, settings), 187);  // (12 + 18 + 25) / 4.5 + 4 * 6 + 150, rounded up
  settings.ChallengeBudgetSeconds.clear();
  // Without a setting for the challenge the block's own 40 s count: 12.2 + 24 + 40 = 76.2, rounded
  // up.
  EXPECT_EQ(ParTime::Compute(*stage.Layout, settings), 77);
  settings.WalkSpeedMetresPerSecond = -1;
  // The speed is held at 0.1 or more: 55 / 0.1 + 24 + 40 = 614.
  EXPECT_EQ(ParTime::Compute(*stage.Layout, settings), 614);
  // A table of the wrong size counts as 0 m, so the first room's 12 m drop out: 43 / 0.1 + 64 =
  // 494.
  stage.Templates[1].ConnectorDistances.pop_back();
  EXPECT_EQ(ParTime::Compute(*stage.Layout, settings), 494);
}
