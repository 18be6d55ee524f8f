/*
 * Runs LayoutGenerator on random dungeons and on a tiny hand-made one. The random test walks
 * through the stages in order, since what a stage avoids and how it is entered come from the
 * layout before it. The tiny dungeon keeps its catalogue and rules in the fixture, where a test
 * adjusts them before it calls Generate. Both hand the finished layouts to LayoutChecker, so the
 * single tests only look at the point they are about.
 */
#include "game/dungeons/logic/layout/layout_generator.hpp"

#include <gmock/gmock.h>

#include "engine/core/enum_names.hpp"
#include "tests/game/dungeons/logic/layout_checker.hpp"
#include "tests/game/dungeons/logic/random_catalog.hpp"

using testing::IsEmpty;

TEST(LayoutGenerator, KeepsEveryRuleInRandomDungeons) {
  int built = 0;
  for (uint64_t seed = 0; seed < 25; ++seed) {
    RandomDungeon dungeon(seed);
    std::shared_ptr<const Layout> before;
    for (const GenerationRules& rules : dungeon.Stages) {
      // Both values must be read before the result replaces the old layout below. They are also
      // reused for the second run, which has to get the same input. After a failed stage the
      // pointer is null, and the next stage starts as if nothing came before it.
      auto rooms = WalkThroughRepeats::RoomsBefore(rules.Stage, before.get());
      StagePassage arrival = StagePassages::ArrivalAfter(before.get());
      LayoutResult result = LayoutGenerator::Generate(rules, dungeon.Catalog, seed, rooms, arrival);
      before = result.Layout;
      if (!before) continue;
      ++built;
      ASSERT_THAT(LayoutChecker::Check(*before, rules, arrival), IsEmpty())
          << "dungeon " << seed << " " << rules.Stage.ToString();
      // One stage per floor is built twice, to show that equal input gives an equal layout after
      // an equal number of attempts.
      if (rules.Stage.Stage == 1) {
        LayoutResult again = LayoutGenerator::Generate(rules, dungeon.Catalog, seed, rooms, arrival);
        EXPECT_EQ(again.Layout->Hash, before->Hash);
        EXPECT_EQ(again.Attempts, before->Attempts);
      }
    }
  }
  EXPECT_GT(built, 590);  // of 600: the rules of a few stages can't be met
}

// Rooms of 10 by 10 metres that open on all sides, and a cap that fits between two of them.
struct TinyDungeon : testing::Test {
  BlockCatalog Catalog;
  GenerationRules Rules{.Stage = {1, 2}, .PathLength = 3, .AttemptCap = 50};

  TinyDungeon() {
    Add(Rules.StartBlocks, Block("Gate", ConnectorFlags::Exit));
    for (const char* room : {"Hall-1", "Hall-2", "Nave"})
      Add(Rules.WalkThroughBlocks, Block(room, ConnectorFlags::All));
    for (const char* room : {"Cave-1", "Cave-2", "Grave"})
      Add(Rules.DeadEndBlocks, Block(room, ConnectorFlags::Entrance));
    Add(Rules.DeadEndBlocks, Block("Cap", ConnectorFlags::Entrance, 400));
    Add(Rules.EndBlocks, Block("Altar", ConnectorFlags::All));
    Add(Rules.ExitBlocks, Block("Stairs", ConnectorFlags::Entrance));
  }

  static BlockMetadata Block(const char* name, ConnectorFlags flags, int size = 10000) {
    // A room's box stays 500 mm inside its connectors, while a cap's box starts right at them. A
    // cap of 400 mm therefore ends 100 mm before the box of a room on the other side of the
    // doorway.
    bool isCap = size < 500;
    int wall = isCap ? 0 : 500, half = size / 2;
    BlockMetadata block{.PrefabGuid = name, .Name = name, .IsCap = isCap};
    block.Boxes = {{{wall, 0, wall}, {size - wall, 3000, size - wall}}};
    for (auto [position, facing] : {std::pair{Int3{half, 0, size}, Facing::PosZ},
                                    {Int3{size, 0, half}, Facing::PosX},
                                    {Int3{half, 0, 0}, Facing::NegZ},
                                    {Int3{0, 0, half}, Facing::NegX}})
      block.Connectors.push_back({position, facing, flags});
    return block;
  }
  void Add(std::vector<std::string>& list, BlockMetadata block) {
    // The GUID has to be copied first, because the next line moves the block away.
    list.push_back(block.PrefabGuid);
    Catalog.Add(std::move(block));
  }

  LayoutResult Generate(uint64_t seed = 1, std::optional<RoomNames> before = {},
                        StagePassage arrival = StagePassage::Door) {
    LayoutResult result = LayoutGenerator::Generate(Rules, Catalog, seed, before, arrival);
    // A failed result is passed on unchecked, so that tests can look at its failure.
    if (result.Layout) EXPECT_THAT(LayoutChecker::Check(*result.Layout, Rules, arrival, false), IsEmpty());
    return result;
  }
  static std::string Describe(const Layout& layout) {
    std::string text;
    // The last number of an address is the connector of the parent. Hall-2 at 0.0 is entered
    // through its connector 2, so its children are 0.0.0, 0.0.1 and 0.0.3.
    for (const PlacedBlock& block : layout.Blocks) text += fmt::format("{} {}\n", block.TreeAddress, block.Block->Name);
    return text;
  }
};

// Saves refer to the rooms of a layout, so the same seed must always give the same one. A second program, written from
// the rules alone, agrees.
TEST_F(TinyDungeon, LooksAsItAlwaysDid) {
  Rules.MaxDeadEndRepeats = 2;
  Rules.SpreadWalkThroughs = true;
  Rules.MaxBlocks = 5;
  LayoutResult result = Generate(2025, RoomNames{"Nave"});
  EXPECT_EQ(Describe(*result.Layout),
            "0 Gate\n"
            "0.0 Hall-2\n"
            "0.0.0 Nave\n"
            "0.0.0.0 Cap\n"
            "0.0.0.1 Grave\n"
            "0.0.0.3 Cave-1\n"
            "0.0.1 Cave-1\n"
            "0.0.3 Grave\n"
            "0.1 Cap\n"
            "0.2 Hall-2\n"
            "0.2.1 Nave\n"
            "0.2.1.0 Grave\n"
            "0.2.1.1 Cave-1\n"
            "0.2.1.2 Altar\n"
            "0.2.1.2.1 Stairs\n"
            "0.2.2 Cap\n"
            "0.2.3 Grave\n"
            "0.3 Cave-1\n");
  // The text above shows only addresses and names; the hash stands for what it leaves out.
  EXPECT_EQ(result.Layout->Hash, 5266437635309811326u);
}

TEST_F(TinyDungeon, SaysWhyNothingWasBuilt) {
  // Zero attempts means that the rules were refused before anything was tried, as with an unknown
  // GUID, an empty list or a hoist arrival without a start block for it. Otherwise the count shows
  // how many tries were spent.
  struct Case {
    LayoutFailure Failure;
    int Attempts;
    std::function<void(GenerationRules&)> Spoil;
    StagePassage Arrival = StagePassage::Door;
  };
  for (const Case& c : std::initializer_list<Case>{
           {LayoutFailure::MissingBlockMetadata, 0, [](auto& rules) { rules.DeadEndBlocks.push_back("Nowhere"); }},
           {LayoutFailure::MissingBlockMetadata, 0,
            [](auto& rules) {
              // An unknown GUID is refused even in a special room entry whose number is 0.
              rules.SpecialRooms = {{{"Nowhere"}, 0}};
            }},
           {LayoutFailure::NoStartBlock, 0, [](auto& rules) { rules.StartBlocks.clear(); }},
           {LayoutFailure::NoStartBlock, 0, [](auto&) {}, StagePassage::Hoist},
           {LayoutFailure::NoEndBlockFits, 0, [](auto& rules) { rules.EndBlocks.clear(); }},
           {LayoutFailure::NoExitBlockFits, 0, [](auto& rules) { rules.ExitBlocks.clear(); }},
           {LayoutFailure::AttemptCapReached, 50,
            [](auto& rules) { rules.EndBlocks = {"Gate"}; }},  // which has no entrance
           {LayoutFailure::AttemptCapReached, 50, [](auto& rules) { rules.MinBlocks = 1000; }},
           {LayoutFailure::AttemptCapReached, 1, [](auto& rules) {
              rules.MinBlocks = 1000;
              // A cap of 0 still allows one attempt.
              rules.AttemptCap = 0;
            }}}) {
    GenerationRules whole = Rules;
    c.Spoil(Rules);
    LayoutResult result = Generate(1, {}, c.Arrival);
    EXPECT_EQ(result.Failure, c.Failure);
    EXPECT_EQ(result.Attempts, c.Attempts);
    EXPECT_FALSE(result.Layout || result.Success());
    Rules = whole;
  }
}

TEST_F(TinyDungeon, PutsTheEndRightBehindTheStartOfAShortPath) {
  for (int length : {1, 0, -5}) {
    // The length counts the steps from the start to the end: the pinned layout above has length 3
    // and runs Gate, Hall-2, Nave, Altar. Length 1 leaves no room in between, and smaller values
    // must behave the same.
    Rules.PathLength = length;
    for (const PlacedBlock& block : Generate().Layout->Blocks) EXPECT_NE(block.Role, BlockRole::WalkThrough);
  }
}

TEST_F(TinyDungeon, PrefersRoomsThatTheStageBeforeLacked) {
  Rules.PathLength = 2;
  Rules.MaxBlocks = 2;
  Rules.SpreadWalkThroughs = true;
  for (uint64_t seed = 0; seed < 20; ++seed) {
    // With length 2 there is one room between start and end. Hall-1 and Hall-2 both count as
    // "Hall", so avoiding it leaves only the Nave. Twenty seeds in both directions rule out a
    // lucky pick.
    EXPECT_EQ(WalkThroughRepeats::RoomsOf(*Generate(seed, RoomNames{"Hall"}).Layout), RoomNames{"Nave"});
    EXPECT_EQ(WalkThroughRepeats::RoomsOf(*Generate(seed, RoomNames{"Nave"}).Layout), RoomNames{"Hall"});
  }
}

TEST_F(TinyDungeon, TakesTheFirstLayoutWhenAllRepeatADeadEnd) {
  // The altar takes one of the gate's four sides and caves fill the other three. No attempt could
  // keep to a limit of 1, so the first layout must be returned instead of a failure.
  Rules.DeadEndBlocks = {"Cave-1", "Cave-2"};
  Rules.WalkThroughBlocks = {"Hall-1"};
  Rules.PathLength = 1;
  Rules.MaxDeadEndRepeats = 1;
  LayoutResult result = Generate();
  EXPECT_EQ(DeadEndRepeats::MostRepeats(*result.Layout), 3);
  EXPECT_EQ(result.Attempts, 1);
  EXPECT_TRUE(result.Success());

  Rules.DeadEndBlocks = {"Cap"};  // repeats of a cap don't count
  EXPECT_EQ(DeadEndRepeats::MostRepeats(*Generate().Layout), 0);
}

TEST_F(TinyDungeon, SwapsSpecialRoomsInWithoutChangingTheRest) {
  std::vector<std::string> vaults, crypts, never;
  BlockMetadata vault = Block("Vault", ConnectorFlags::Entrance, 400);
  vault.Role = BlockRole::Vault;
  // With a single connector left the vault can't lead anywhere, so it can only replace a dead end.
  vault.Connectors.resize(1);
  Add(vaults, vault);
  Add(crypts, Block("Crypt", ConnectorFlags::All));
  Add(never, Block("Never", ConnectorFlags::All));
  // The new blocks are in the catalogue already but in no rule list, so this layout can't contain
  // them.
  Layout plain = *Generate().Layout;
  // Neither the entry with 0 nor the one with an empty list may change anything.
  Rules.SpecialRooms = {{crypts, 1}, {never, 0}, {vaults, 1}, {{}, 1}};
  Layout special = *Generate().Layout;

  // Sorted, so the order of the blocks doesn't matter, and with duplicates kept, so a room swapped
  // in twice would show.
  std::multiset<std::string> changes;
  ASSERT_EQ(plain.Blocks.size(), special.Blocks.size());
  for (size_t i = 0; i < plain.Blocks.size(); ++i) {
    const PlacedBlock &before = plain.Blocks[i], &after = special.Blocks[i];
    EXPECT_EQ(before.TreeAddress, after.TreeAddress);
    // Comparing pointers works because the catalogue isn't touched between the two runs.
    if (before.Block != after.Block) changes.insert(fmt::format("{} for {}", after.Block->Name, EnumName(before.Role)));
  }
  EXPECT_THAT(changes, testing::ElementsAre("Crypt for WalkThrough", "Vault for DeadEnd"));
}

TEST_F(TinyDungeon, GivesUpOnBlocksThatWouldGrowForEver) {
  Catalog = {};
  for (auto* list :
       {&Rules.StartBlocks, &Rules.WalkThroughBlocks, &Rules.DeadEndBlocks, &Rules.EndBlocks, &Rules.ExitBlocks}) {
    list->clear();
    BlockMetadata airy = Block("Cloud", ConnectorFlags::All);
    // Without boxes nothing ever overlaps, so lack of space can't end the path of nearly endless
    // length set below. An attempt has to stop by itself.
    airy.Boxes.clear();
    Add(*list, airy);
  }
  Rules.PathLength = std::numeric_limits<int>::max();
  Rules.AttemptCap = 2;
  EXPECT_EQ(Generate().Failure, LayoutFailure::AttemptCapReached);
}
