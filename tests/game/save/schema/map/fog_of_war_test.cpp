/*
 * Checks how a hero's fog keeps visited cells: they wait in memory, are written to the positions
 * text together about five seconds later, and are packed into the rectangles text by
 * CompressPositions. The tests move time with FrameLoop::Step and read both texts. A text replaced
 * from outside must win over cells that still wait and over a compression that is under way.
 */
#include "game/save/schema/map/fog_of_war.hpp"

#include "game/core/observable_tree_serializer.hpp"
#include "game/save/schema/hero/character_storage.hpp"
#include "tests/support/await.hpp"

namespace {
using testing::ElementsAre;

struct FogOfWarTest : testing::Test {
  Ptr<CharacterStorage> Hero = Make<CharacterStorage>(CharacterStorage::IdOf(0));
  FogOfWarV3& Fog = Hero->Progress.Map.FogOfWarV3;
  ObservableProperty<std::string>&Positions = Fog.PositionsArrayJson, &Rects = Fog.RectsArrayJson;

  std::vector<Vec2Int> Cells() const { return Fog.AllUncompressedPositions().Cells(); }
  // Longer than the five seconds' wait, so pending writes end while Hero still exists.
  ~FogOfWarTest() override { FrameLoop::Step(6); }
};
}  // namespace

TEST_F(FogOfWarTest, FindsTheCellOfAPlace) {
  EXPECT_EQ(FogOfWarV3::WorldToCellPosition({4.5f, 7, -4.5f}), (Vec2Int{2, -2}));
  // A cell is 3 wide and halves go to the even number: 7.5 / 3 = 2.5 gives 2, as does 4.5 / 3 =
  // 1.5.
  EXPECT_EQ(FogOfWarV3::WorldToCellPosition({7.5f, 0, 1.4f}), (Vec2Int{2, 0}));
  EXPECT_EQ(FogOfWarV3::WorldToCellPosition({-1.4f, 0, 1.6f}), (Vec2Int{0, 1}));
  EXPECT_EQ(FogOfWarV3::CellToWorldPosition(Vec2Int{2, -3}), (Vec3{6, 0, -9}));
}

TEST_F(FogOfWarTest, WritesNewCellsTogetherSomeSecondsLater) {
  int changes = 0;
  Hero->Changed.Add(Hero.Get(), [&] { ++changes; });
  Time::SetScale(0);  // the player opens the menu
  for (Vec2Int cell : {Vec2Int{1, 2}, {2, 2}, {1, 2}, {-3, 0}}) Fog.AddCellPosition(cell);
  FrameLoop::Step(4.9);
  EXPECT_EQ(Positions, "");
  FrameLoop::Step(0.2);
  EXPECT_EQ(Positions, ",1_2,2_2,-3_0");
  Time::SetScale(1);
  Fog.AddCellPosition({2, 2});
  Fog.AddCellPosition({5, 5});
  // The timed write changed the text without raising Changed; SaveImmediately raises it, and only
  // once, as the second call finds nothing new.
  EXPECT_EQ(changes, 0);
  Fog.SaveImmediately();
  Fog.SaveImmediately();
  FrameLoop::Step(6);
  EXPECT_EQ(Positions, ",1_2,2_2,-3_0,5_5,");
  EXPECT_EQ(changes, 1) << "or the savers would have nothing to write when the game ends";
}

TEST_F(FogOfWarTest, KnowsWhatItsTextsSayAndPassesOverDamage) {
  Fog.AddCellPosition({7, 7});  // belongs to the save that is replaced below
  Positions = ",1_2,,x_1,3,4_99999999999,5_ 6 ,-1_-1,1_2";
  // Three numbers are too few for a rectangle, and the last one is left out although each of its
  // numbers fits an int.
  Rects = "1_2_3_3,,5_5_7,0_0_1_1,0_0_2000000000_2000000000";
  EXPECT_THAT(Cells(), ElementsAre(Vec2Int{-1, -1}, Vec2Int{1, 2}, Vec2Int{5, 6}));
  EXPECT_THAT(Fog.AllRects(), ElementsAre(RectInt{{1, 2}, {3, 3}}, RectInt{{0, 0}, {1, 1}}));
  EXPECT_TRUE(Fog.AllUncompressedPositions().Contains({1, 2}) && !Fog.AllUncompressedPositions().Contains({2, 1}));

  Fog.AddCellPosition({8, 8});
  Fog.ClearCache();
  FrameLoop::Step(6);
  EXPECT_EQ(Cells().size(), 3u);
  EXPECT_FALSE(Positions->contains("8_8"));
}

TEST_F(FogOfWarTest, JoinsCellsToRectanglesAndKeepsThoseVisitedMeanwhile) {
  Rects = "5_0_6_1";
  Positions = ",0_0,1_0,5_0";
  Fog.AddCellPosition({2, 0});
  // The second call waits its turn and takes the cells there are by then, so it packs {3, 0} too,
  // which the first one leaves in memory.
  auto first = Fog.CompressPositions(), second = Fog.CompressPositions();
  Fog.AddCellPosition({3, 0});
  EXPECT_TRUE(FramesUntil([&] { return first.Done(); }));
  EXPECT_EQ(Rects, "5_0_6_1,0_0_3_1");
  EXPECT_EQ(Positions, "");
  EXPECT_THAT(Cells(), ElementsAre(Vec2Int{3, 0}));

  Await(second);
  EXPECT_EQ(Rects, "5_0_6_1,0_0_4_1");
  EXPECT_TRUE(Cells().empty());

  Fog.AddCellPosition({9, 9});
  auto last = Fog.CompressPositions();
  Fog.AddCellPosition({-9, -9});
  Await(last);
  FrameLoop::Step(6);
  EXPECT_EQ(Positions, ",-9_-9");

  auto outdated = Fog.CompressPositions();
  Positions = ",5_5";  // another save is loaded
  Rects = "";
  Await(outdated);
  EXPECT_EQ(Rects, "");
  EXPECT_THAT(Cells(), ElementsAre(Vec2Int{5, 5}));
}
