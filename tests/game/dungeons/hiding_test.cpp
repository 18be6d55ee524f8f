#include <gmock/gmock.h>

#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/blocks/hiding/dungeon_block_wall_hider.hpp"
#include "game/dungeons/blocks/hiding/dungeon_neighbour_hider.hpp"
#include "game/dungeons/blocks/hiding/dungeon_occlusion.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_collider.hpp"
#include "game/dungeons/launcher/dungeon_mode_launcher.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "tests/game/support/hero_test.hpp"

namespace {
struct HidingTest : HeroTest {
  static constexpr Vec3 FromTheSouthEast{7, 11, -7};

  void SetUp() override {
    HeroTest::SetUp();
    Facade::GameMode = Facade::DungeonMode;
  }
  static DungeonBlock& PlaceRoom(std::string_view name, Vec3 position) {
    DungeonBlock& block =
        Clone(*Load<Template>(name)->Get<DungeonBlock>(), Place::At(position),
              [](DungeonBlock& copy) { copy.DungeonLevelStage = Load<DungeonLevelStageSettings>("Crypt-1-1"); });
    block.WakeUpScene();
    Finish(DungeonBlock::WaitForLoading());
    return block;
  }
  static void StandAt(Vec3 position) {
    Hero().Mover().Warp(position);
    for (int i = 0; i < 30; ++i) {
      Camera::Main()->Tf().SetPosition(position + FromTheSouthEast);
      Step();
    }
  }
  template <class T> static T& In(const DungeonBlock& block) {
    return *block.LoadedScene()->Roots().front()->FindBelow<T>();
  }
  static int HiddenWalls(const DungeonBlock& block) {
    return int(std::ranges::count(In<DungeonBlockWallHider>(block).Renderers(), false,
                                  [](auto& wall) { return wall->Enabled(); }));
  }
};

TEST_F(HidingTest, WallsOnTheCamerasSideGoWhileTheHeroIsInside) {
  DungeonBlock& room = PlaceRoom("Crypt-Coffins", {});
  const auto& hider = In<DungeonBlockWallHider>(room);
  StandAt({0, 0, 1});
  EXPECT_TRUE(room.Colliders().front()->HasPlayerInside());
  EXPECT_GT(HiddenWalls(room), 0);
  for (auto wall : hider.Renderers()) {
    const Vec3 at = wall->WorldBounds().Center();
    const bool isBehindHim = at.X < 8 && at.Z > -6;
    if (isBehindHim) EXPECT_TRUE(wall->Enabled()) << wall->Object().Name;
  }
  StandAt({0, 0, 30});
  EXPECT_FALSE(room.Colliders().front()->HasPlayerInside());
  EXPECT_EQ(HiddenWalls(room), 0);
}

TEST_F(HidingTest, ANeighbourGivesWayToTheViewOfTheHero) {
  DungeonBlock& room = PlaceRoom("Crypt-Coffins", {});                  // its southern wall ends at z = -7.5
  DungeonBlock& neighbour = PlaceRoom("Crypt-Coffins-3", {0, 0, -15});  // its northern wall begins there
  auto& hider = In<DungeonNeighbourHider>(neighbour);
  EXPECT_GT(hider.PartCount(), 4);

  StandAt({0, 0, 3});
  EXPECT_EQ(hider.HiddenCount(), 0) << "he stands far from it";
  StandAt({0, 0, -6});
  EXPECT_GT(hider.HiddenCount(), 0);
  EXPECT_EQ(In<DungeonNeighbourHider>(room).HiddenCount(), 0) << "he is in this one";
  StandAt({0, 0, -15});
  EXPECT_EQ(hider.HiddenCount(), 0);
  Hero().Mover().Warp({0, 0, -6});
  Camera::Main()->Tf().SetPosition(Vec3{0, 0, -6} + FromTheSouthEast);
  FrameLoop::Step();
  EXPECT_GT(hider.HiddenCount(), 0) << "in the first frame in which he is elsewhere";
  StandAt({0, 0, -15});

  // Renderers that other code hid first stay hidden.
  StandAt({0, 0, 3});
  auto wall = neighbour.LoadedScene()->Roots().front()->FindAllBelow<Renderer>();
  for (auto one : wall) one->SetEnabled(false);
  StandAt({0, 0, -6});
  StandAt({0, 0, -15});
  EXPECT_TRUE(std::ranges::none_of(wall, [](auto& one) { return one->Enabled(); }));
}

// A wall may already be hidden before the hero enters its room.
TEST_F(HidingTest, WallsAreHiddenInsideWhicheverWayHeCame) {
  PlaceRoom("Crypt-Coffins", {});
  DungeonBlock& room = PlaceRoom("Crypt-Coffins-3", {0, 0, -15});
  int hiddenInside = 0;
  for (const Vec3 from : {Vec3{0, 0, 3}, Vec3{8.5f, 0, -6.5f}}) {
    StandAt(from);
    StandAt({0, 0, -15});
    if (hiddenInside == 0) hiddenInside = HiddenWalls(room);
    EXPECT_GT(hiddenInside, 0);
    EXPECT_EQ(HiddenWalls(room), hiddenInside) << from.X;
  }
}

TEST_F(HidingTest, ABoxLosesTheHeroOnceHoweverHeLeaves) {
  DungeonBlockCollider& box = *PlaceRoom("Crypt-Niche", {0, 0, 1}).Colliders().front();
  StandAt({0, 0, 0.5f});
  EXPECT_TRUE(box.HasPlayerInside());
  int left = 0;
  box.TriggerExit.Add(&box, [&](Collider& other) { left += bool(other.Find<Player>()); });
  StandAt({20, 0, 20});
  EXPECT_FALSE(box.HasPlayerInside());
  EXPECT_EQ(left, 1);
}

TEST(DungeonOcclusion, KnowsWhatStandsBeforeTheHero) {
  const auto& samples = DungeonOcclusion::HeroSamples();
  EXPECT_EQ(samples[0], (Vec3{0, 0.3f, 0}));
  EXPECT_EQ(samples[1], (Vec3{0.6f, 0.3f, 0}));
  EXPECT_EQ(samples[9], (Vec3{0, 1.9f, 0}));

  const Vec3 feet, camera{0, 10, -10};
  struct Case {
    std::string_view What;
    Bounds Part;
    bool Covers;
  };
  for (auto& [what, part, covers] : {Case{"a wall before him", {{-1, 0, -2}, {1, 4, -1}}, true},
                                     {"one behind him", {{-1, 0, 2}, {1, 4, 3}}, false},
                                     {"one behind the camera", {{-1, 9, -13}, {1, 14, -12}}, false},
                                     {"a low one", {{-1, 0, -4}, {1, 1, -3}}, false},
                                     {"a beam before his head alone", {{-0.1f, 3.8f, -2.1f}, {0.1f, 4, -2}}, true}})
    EXPECT_EQ(DungeonOcclusion::CoversHero(part, feet, camera), covers) << what;

  const Rect footprint{{-0.5f, -0.5f}, {0.5f, 0.5f}};
  const Bounds wall{{-1, 0, -3}, {1, 4, -2}};
  EXPECT_TRUE(DungeonOcclusion::Occludes(wall, footprint, 0, {0, -1, 1}));
  EXPECT_FALSE(DungeonOcclusion::Occludes(wall, footprint, 4, {0, -1, 1})) << "its top is at the height of the eye";
  EXPECT_FALSE(DungeonOcclusion::Occludes(wall, footprint, 0, {0, -0.049f, 1}));

  const Bounds roof[]{{{-1, 3, -1}, {1, 4, 1}}};
  EXPECT_TRUE(DungeonOcclusion::ShadowCovered({}, {0, -1, 0}, roof));
  EXPECT_FALSE(DungeonOcclusion::ShadowCovered({0, 3, 0}, {0, -1, 0}, roof));
  EXPECT_FALSE(DungeonOcclusion::ShadowCovered({}, {0.8f, -0.6f, 0}, roof));

  std::vector<Vec2> square{{1, 1}, {0.5f, 0.5f}, {0, 1}, {0, 0}, {1, 0}};
  const auto hull = DungeonOcclusion::ConvexHull(square);
  EXPECT_THAT(hull, testing::ElementsAre(Vec2{0, 0}, Vec2{1, 0}, Vec2{1, 1}, Vec2{0, 1}));
  EXPECT_FALSE(DungeonOcclusion::OverlapsRect(hull, {{1, 0}, {2, 1}})) << "they only touch";
  EXPECT_TRUE(DungeonOcclusion::OverlapsRect(hull, {{0.9f, 0.9f}, {2, 2}}));
}
}  // namespace
