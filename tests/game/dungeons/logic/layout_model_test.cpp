/*
 * Checks the small building blocks under the generator: names of enum values, block metadata, the
 * catalogue, boxes, GUIDs, hashes, paths, branches and random rolls. Several expected values are
 * hashed again here from their text parts, which pins the exact words and their order. SmallLayout
 * is put together by hand, so its tests depend on no generator, and each one changes the shared
 * Stage step by step.
 */
#include "engine/core/enum_names.hpp"
#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/logic/hash64.hpp"
#include "game/dungeons/logic/layout/block_catalog.hpp"
#include "game/dungeons/logic/layout/block_guids.hpp"
#include "game/dungeons/logic/layout/branch_families.hpp"
#include "game/dungeons/logic/layout/layout.hpp"

#include <gtest/gtest.h>

TEST(EnumNames, ComeFromTheCompiler) {
  EXPECT_EQ(EnumName(Facing::NegZ), "NegZ");
  EXPECT_EQ(EnumName(TrapKind::ScaffoldCollapse), "ScaffoldCollapse");
  // Numbers without an enumerator give an empty name, and an empty name must not be read back as a
  // value.
  EXPECT_EQ(EnumName(TrapKind(23)), "");
  EXPECT_EQ(EnumName(TrapKind(-1)), "");
  EXPECT_EQ(EnumNamed<TrapKind>("Gust"), TrapKind::Gust);
  EXPECT_EQ(EnumNamed<TrapKind>("Draught"), std::nullopt);
  EXPECT_EQ(EnumNamed<TrapKind>(""), std::nullopt);
}

TEST(BlockMetadata, KnowsTheWayBetweenItsConnectors) {
  // The distances form a table of 3 by 3 with a row for each starting connector: from 2 to 0 is
  // entry 2 * 3 + 0 = 6. The nines on the diagonal show that the way from a connector to itself is
  // 0 without a look at the table.
  BlockMetadata block{.Connectors = std::vector<LayoutConnector>(3), .ConnectorDistances = {9, 1, 2, 3, 9, 5, 6, 7, 9}};
  EXPECT_EQ(block.DistanceBetween(0, 2), 2);
  EXPECT_EQ(block.DistanceBetween(2, 0), 6);
  EXPECT_EQ(block.DistanceBetween(1, 1), 0);
  EXPECT_EQ(block.DistanceBetween(-1, 1), 0);
  EXPECT_EQ(block.DistanceBetween(0, 3), 0);
  // A table of the wrong size is ignored as a whole, even for entries that it still has.
  block.ConnectorDistances.pop_back();
  EXPECT_EQ(block.DistanceBetween(0, 2), 0);
}

TEST(BlockCatalog, KeepsTheLastBlockOfAGuidInTheFirstOnesPlace) {
  BlockCatalog catalog;
  // The second "a" takes over slot 0, and the block without a GUID is dropped, which leaves two.
  for (auto [guid, name] : {std::pair{"a", "old"}, {"b", "other"}, {"", "nameless"}, {"a", "new"}})
    catalog.Add({.PrefabGuid = guid, .Name = name});
  ASSERT_EQ(catalog.All().size(), 2u);
  EXPECT_EQ(catalog.TryGet("a"), &catalog.All()[0]);
  EXPECT_EQ(catalog.TryGet("a")->Name, "new");
  EXPECT_EQ(catalog.TryGet("A"), nullptr);
  EXPECT_EQ(catalog.TryGet(""), nullptr);
}

TEST(LayoutBox, OverlapsOnlyBeyondTheTolerance) {
  LayoutBox box{{0, 0, 0}, {100, 100, 100}};
  // The argument is the depth of the overlap in millimetres. A depth equal to the tolerance
  // doesn't count yet.
  auto shifted = [&](int by) { return box.Offset({100 - by, 0, 0}); };
  EXPECT_FALSE(box.Overlaps(shifted(0), 1));
  EXPECT_FALSE(box.Overlaps(shifted(1), 1));
  EXPECT_TRUE(box.Overlaps(shifted(2), 1));
  // The second box stands on top of the first: they only touch, but seen from above they cover the
  // same ground.
  EXPECT_FALSE(box.Overlaps(box.Offset({0, 100, 0}), 0));
  EXPECT_TRUE(box.OverlapsFootprint(box.Offset({0, 100, 0}), 0));
  EXPECT_EQ(Int3(1500, -20, 0).ToString(), "(1500, -20, 0) mm");
}

TEST(BlockGuids, ReadTheSameGuidInAnyForm) {
  // The first three groups take their bytes in reverse, so 01 23 45 67 becomes 67452301. The
  // second hash is written in its normal order.
  EXPECT_EQ(BlockGuids::FromHashes(0x0123456789ABCDEF, 0xFEDCBA9876543210).ToString(),
            "67452301-ab89-efcd-fedc-ba9876543210");

  Guid block = BlockGuids::For(42, "0.1", "template");
  // Each half of the GUID has its own label, "block" and "block-lo", so the halves differ although
  // the other parts are the same.
  EXPECT_EQ(block, BlockGuids::FromHashes(Hash64::Of("42", "block", "0.1", "template"),
                                          Hash64::Of("42", "block-lo", "0.1", "template")));
  const char* text = "6f0c1d5e-03ab-4c21-9b7d-0123456789ef";
  Guid scoped = BlockGuids::Scoped(block, text);
  EXPECT_EQ(scoped, BlockGuids::FromHashes(Hash64::Of(block, "scoped", text), Hash64::Of(block, "scoped-lo", text)));
  // Text that can be read as a GUID is brought into one form before it is hashed, so spaces,
  // braces, capitals and missing dashes make no difference. Other text is taken as it is, and
  // there the case counts.
  EXPECT_EQ(scoped, BlockGuids::Scoped(block, *Guid::Parse(text)));
  EXPECT_EQ(scoped, BlockGuids::Scoped(block, " {6F0C1D5E-03AB-4C21-9B7D-0123456789EF}"));
  EXPECT_EQ(scoped, BlockGuids::Scoped(block, "6f0c1d5e03ab4c219b7d0123456789ef"));
  EXPECT_NE(BlockGuids::Scoped(block, "Chest"), BlockGuids::Scoped(block, "chest"));
}

// A start with a room and the exit behind it, and a branch of two from the room.
struct SmallLayout : testing::Test {
  BlockMetadata Room{.PrefabGuid = "room", .Boxes = {{{0, 0, 0}, {1, 1, 1}}}},
      Hoist{.PrefabGuid = "hoist", .Passage = StagePassage::Hoist};
  Layout Stage{.StageSeed = 99};

  SmallLayout() {
    Add(-1, "0", true);
    Add(0, "0.1", true);
    Add(1, "0.1.0", true);
    Add(1, "0.1.2", false);
    Add(3, "0.1.2.1", false);
    // Add gives each block the plain room, so the hoist has to be set afterwards.
    Stage.Blocks[2].Block = &Hoist;
  }
  void Add(int parent, const char* address, bool main) {
    Stage.Blocks.push_back({.Index = int(Stage.Blocks.size()),
                            .Block = &Room,
                            .ParentIndex = parent,
                            .TreeAddress = address,
                            .IsOnMainPath = main});
  }
};

TEST_F(SmallLayout, LeadsFromTheStartToTheExit) {
  EXPECT_TRUE(Stage.MainPath().empty());
  // Block 2 is a hoist already, but it doesn't count until ExitIndex points to it.
  EXPECT_EQ(StagePassages::ArrivalAfter(&Stage), StagePassage::Door);
  Stage.EndIndex = 1;
  // The path appears once the end is known, and a known exit extends it by one block.
  EXPECT_EQ(Stage.MainPath(), (std::vector{0, 1}));
  Stage.ExitIndex = 2;
  EXPECT_EQ(Stage.MainPath(), (std::vector{0, 1, 2}));
  EXPECT_EQ(StagePassages::ArrivalAfter(&Stage), StagePassage::Hoist);
  EXPECT_EQ(StagePassages::ArrivalAfter(nullptr), StagePassage::Door);

  Stage.Blocks[4].Offset.Y = -3000;
  EXPECT_EQ(Stage.LowestPointMm(), -3000);
  EXPECT_EQ(Layout().LowestPointMm(), 0);
}

TEST_F(SmallLayout, HasAnotherHashWhenABlockDiffers) {
  Stage.Blocks.resize(1);
  Stage.Blocks[0].Offset = {1, -2, 3};
  uint64_t hash = LayoutHash::Of(Stage);
  // The parts are the stage seed, then for the block its GUID, its offset and one more number, all
  // as decimal text. A block without metadata has an empty GUID here.
  EXPECT_EQ(hash, Hash64::Of("99", "room", "1", "-2", "3", "0"));
  Stage.Blocks[0].Block = nullptr;
  EXPECT_EQ(LayoutHash::Of(Stage), Hash64::Of("99", "", "1", "-2", "3", "0"));
}

TEST_F(SmallLayout, GivesEachBranchOneFamily) {
  BlockMetadata den{.BeastDen = true};
  Stage.Blocks[0].Block = &den;
  // Only the last family has a weight, so the draw must give 2 whatever the seed.
  std::array weights{0.0, 0.0, 2.0};
  // -2 marks the beast den and -1 a block without a family, here those on the main path. Blocks 3
  // and 4 form one branch and share a draw.
  EXPECT_EQ(BranchFamilies::Assign(Stage, weights), (std::vector{-2, -1, -1, 2, 2}));
  Stage.Blocks[4].Role = BlockRole::Secret;
  EXPECT_EQ(BranchFamilies::Assign(Stage, weights), (std::vector{-2, -1, -1, 2, -1}));
  EXPECT_EQ(BranchFamilies::Assign(Stage, std::array{0.0, 0.0}), (std::vector{-2, -1, -1, -1, -1}));
  EXPECT_EQ(BranchFamilies::BranchRootOf(Stage, 4), 3);
  EXPECT_EQ(BranchFamilies::BranchRootOf(Stage, 5), -1);
}

TEST(DungeonRolls, HaveAStreamForEachObjectAndPurpose) {
  Guid block = BlockGuids::For(1, "0", "a"), other = BlockGuids::For(1, "0.1", "a");
  double unit = DungeonRolls::Unit(block, "urn", "keep");
  // Each roll starts a new generator from the hash of object, name and purpose and takes its first
  // number. Rolls share no state, so their order can't change them.
  EXPECT_EQ(unit, SplitMix64(Hash64::Of(block.ToString(), "urn", "keep")).NextDouble());
  EXPECT_NE(unit, DungeonRolls::Unit(other, "urn", "keep"));
  // An object stays only if its roll is below the probability; an equal one removes it.
  EXPECT_TRUE(DungeonRolls::Keep(block, {"urn", std::nextafter(unit, 1)}));
  EXPECT_FALSE(DungeonRolls::Keep(block, {"urn", unit}));

  EXPECT_TRUE(DungeonRolls::KeepChain(block, {}));
  std::vector<KeepLink> chain{{"urn", 1}, {"shelf", 1}};
  EXPECT_TRUE(DungeonRolls::KeepChain(block, chain));
  // A single failed link removes the object, while a chain without links keeps it.
  chain[1].Probability = 0;
  EXPECT_FALSE(DungeonRolls::KeepChain(block, chain));

  for (int count : {0, 1}) EXPECT_EQ(DungeonRolls::PickOption(block, "slot", count), 0);
  EXPECT_EQ(DungeonRolls::PickOption(block, "slot", 1000),
            int(1000 * DungeonRolls::Unit(block, "slot", "pick-option")));
  EXPECT_EQ(DungeonRolls::HarpyElement(block, "plate", {}), DungeonElement::None);
  EXPECT_EQ(DungeonRolls::HarpyElement(block, "plate", std::array{DungeonElement::Air}), DungeonElement::Air);
  EXPECT_EQ(DungeonRolls::CoffinElement(block, 1000), int(1000 * DungeonRolls::Unit(block, "", "coffin-element")));
}
