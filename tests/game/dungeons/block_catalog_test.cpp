/*
 * Checks how blocks are filed and found by the guid in their metadata, and how generation settings
 * become plain rules whose guids lead back to prefabs in a catalog filled from the same settings.
 * It also checks that a room's map shape makes a mesh for each of its colliders. The last tests
 * need no scene: they cover the text form of map grids, picks from a list and guids made from
 * other guids.
 */
#include "game/dungeons/blocks/scene/dungeon_block_catalog.hpp"

#include "engine/render/mesh.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_collider.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_map_shape.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_metadata.hpp"
#include "game/dungeons/logic/roll_keys.hpp"
#include "game/dungeons/settings/dungeon_generation_settings.hpp"
#include "tests/game/support/game_test.hpp"

namespace {
struct BlockCatalogTest : GameTest {
  // Makes a template with nothing but metadata and the block itself. The guid goes in before the
  // block is added, and an empty one makes a block that the catalog must leave out.
  static DungeonBlock& Block(std::string name, std::string guid) {
    SceneObject& object = SceneObject::MakeTemplate(std::move(name));
    object.Add<DungeonBlockMetadata>().Take({.PrefabGuid = std::move(guid)});
    return object.Add<DungeonBlock>();
  }
};

TEST_F(BlockCatalogTest, KnowsTheBlocksOfItsSettings) {
  DungeonBlockCatalog catalog;
  DungeonBlock &hall = Block("Hall", "1"), &other = Block("Other hall", "1"), &nameless = Block("Nameless", "");
  // Three blocks and a null go in and one entry is left: the first two share guid "1", the third
  // has no guid, and null is passed over without an error.
  for (DungeonBlock* block : {&hall, &other, &nameless}) catalog.Add(block);
  catalog.Add(nullptr);
  ASSERT_EQ(catalog.All().size(), 1u);
  EXPECT_EQ(catalog.TryGet("1")->Name, "Other hall") << "the last one counts";
  EXPECT_EQ(catalog.TryGetPrefab("1"), &other);
  EXPECT_FALSE(catalog.TryGet("2"));
  EXPECT_FALSE(catalog.TryGetPrefab(""));

  auto& metadata = *hall.Find<DungeonBlockMetadata>();
  // The addresses are compared, not the values: repeated calls must hand out one and the same
  // object.
  EXPECT_EQ(&metadata.ToLogic(), &metadata.ToLogic());
  for (DungeonBlock* block : {&hall, &other, &nameless}) block->Object().DestroyNow();
}

TEST_F(BlockCatalogTest, SettingsBecomeRules) {
  const auto settings = Load<DungeonGenerationSettings>("Crypt-Deep");
  const GenerationRules rules = settings->ToRules({2, 3});
  EXPECT_EQ(rules.Stage, (StageKey{2, 3}));
  EXPECT_EQ(rules.SpecialRooms.size(), 3u);
  EXPECT_EQ(rules.OverlapToleranceMm, 10);
  EXPECT_TRUE(settings->HasBlocks());
  DungeonBlockCatalog catalog;
  catalog.Add(*settings);
  // The rules name blocks by guid alone, so each guid in these five lists must lead to a prefab,
  // or a room chosen by the rules could not be built.
  for (auto* list :
       {&rules.StartBlocks, &rules.WalkThroughBlocks, &rules.DeadEndBlocks, &rules.EndBlocks, &rules.ExitBlocks})
    for (const std::string& guid : *list) EXPECT_TRUE(catalog.TryGetPrefab(guid)) << guid;

  // Settings without blocks still give usable rules, with 200 as the attempt cap.
  const auto empty = Assets::Create<DungeonGenerationSettings>("Empty");
  EXPECT_FALSE(empty->HasBlocks());
  EXPECT_EQ(empty->ToRules({1, 1}).AttemptCap, 200);
}

TEST_F(BlockCatalogTest, TheMapCutsARoomIntoItsBoxes) {
  SceneObject& room = Clone(Load<Template>("Crypt-Bend")->Root(), Place::At({100, 0, 0}));
  auto& shape = *room.Find<DungeonBlockMapShape>();
  const auto& boxes = room.Find<DungeonBlock>()->Colliders();
  ASSERT_GT(boxes.size(), 1u);
  float area = 0;
  for (auto box : boxes) {
    const auto mesh = shape.TryGetMesh(box);
    ASSERT_TRUE(mesh) << box->Object().Name;
    // The same box must get the same mesh again, not a new one for each call.
    EXPECT_EQ(shape.TryGetMesh(box), mesh);
    // Width times depth, without the height, as a map looks from above. The sum shows that the
    // meshes have a real extent and are not just present.
    area += mesh->Box().Size().X * mesh->Box().Size().Z;
  }
  EXPECT_GT(area, 100);
  EXPECT_FALSE(shape.TryGetMesh(nullptr));
}

TEST(MapShapeGrid, IsReadBackAsItWasWritten) {
  // Text is compared with text, so the encoder must also write numbers in their short form: -1.5
  // must not come back as -1.50.
  for (const char* text : {"m1;-1.5;2;0.5;2;2;1,1,1,1", "m1;0;0;2;1;1;0,1", "m1;0;0;1;3;1;3"})
    EXPECT_EQ(MapShapeGrid::TryDecode(text)->Encode(), text);
}

TEST(DungeonRollKeys, PickByAStreamOrANumber) {
  const std::vector numbers{10, 20, 30};
  // The number is scaled by the size of the list: 0.34 * 3 = 1.02 gives index 1. For 1.0 that
  // would be index 3, past the end, so the last item is taken.
  EXPECT_EQ(DungeonRollKeys::Pick(numbers, 0.), 10);
  EXPECT_EQ(DungeonRollKeys::Pick(numbers, 0.34), 20);
  EXPECT_EQ(DungeonRollKeys::Pick(numbers, 1.), 30);

  SplitMix64 stream(7), same(7);
  // An empty list gives a default value and must draw nothing from the stream. If it did, the two
  // streams would be out of step in the last comparison.
  EXPECT_EQ(DungeonRollKeys::Pick(std::vector<int>(), stream), 0);
  EXPECT_EQ(DungeonRollKeys::Pick(numbers, stream), DungeonRollKeys::Pick(numbers, same.NextDouble()));
  EXPECT_EQ(stream.NextU64(), same.NextU64());
}

TEST(GuidUtils, MakeTheSameGuidOfTheSameTwo) {
  const Guid a = *Guid::Parse("00112233-4455-6677-8899-aabbccddeeff"), b = GuidUtils::ToGuid(42);
  // The number fills the first group in hexadecimal: 42 is 2a.
  EXPECT_EQ(b.ToString(), "0000002a-0000-0000-0000-000000000000");
  const std::string both = GuidUtils::GenerateDeterministicGuid(a, b).ToString();
  // A fixed text rather than two equal calls, so that a change of the method itself is noticed
  // too. The order of the two guids counts, as the next check shows.
  EXPECT_EQ(both, "36bacf4c-c92f-4447-b455-84d4cb2a7b8e");
  EXPECT_NE(GuidUtils::GenerateDeterministicGuid(b, a).ToString(), both);
}
}  // namespace
